#pragma once

#include "accounts/base/ModeComponent.h"

namespace accounts {

class TeacherMode;

// Follows the teacher mode, also while its screen is open. With the flag set it is there for everybody but teachers.
class TeacherModeComponent : public ModeComponent {
public:
    explicit TeacherModeComponent(bool disableWithTeacherMode = false)
        : shouldDisableWithTeacherMode(disableWithTeacherMode) {}

    void Inject(engine::Container& container) override;
    bool ShouldBeActive() const override;

    bool shouldDisableWithTeacherMode;

protected:
    void OnCreate() override;

private:
    TeacherMode* m_Mode = nullptr;
};

// For the ways to the teacher guide, where there is one.
class TeacherGuideModeComponent : public ModeComponent {
public:
    bool ShouldBeActive() const override;
};

}  // namespace accounts
