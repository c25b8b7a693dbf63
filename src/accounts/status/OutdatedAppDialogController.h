#pragma once

#include "accounts/status/SimpleDialogControllers.h"
#include "accounts/teacher/TeacherWeb.h"

namespace accounts {

class TeacherMode;
class TeacherModeViewController;

// Says that the app is too old to log in, and leads whoever has the teacher code to the page with the newer one.
class OutdatedAppDialogController final : public SimpleDialogController {
public:
    void Inject(engine::Container& container) override;
    void DisplayDialog() { SimpleDialogView().SetVisible(true); }

private:
    void OnValidate() override { OpenAppCatalog(); }
    engine::Task<> OpenAppCatalog();

    TeacherMode* m_TeacherMode = nullptr;
    TeacherModeViewController* m_TeacherAccess = nullptr;
    TeacherWeb::Settings m_Settings = TeacherWeb::Settings::Load();
};

}  // namespace accounts
