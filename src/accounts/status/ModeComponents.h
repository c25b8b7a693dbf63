#pragma once

#include <string>
#include <vector>

#include "accounts/base/ModeComponent.h"
#include "accounts/base/UserType.h"
#include "engine/os/Platform.h"

namespace profiles {
class IProfile;
}

// The modes that a screen's parts follow: Tile(…).With<UserTypeModeComponent>(std::vector{UserType::Teacher})
// These are for builds that share their screens with others; no part of ours follows one of them.
namespace accounts {

class AccessibilityManager;
class IResetProgressionCommand;
struct LoginAccessMode;

// For what is of use only with the screen reader.
class AccessibilityModeComponent : public ModeComponent {
public:
    explicit AccessibilityModeComponent(bool disableWithAccessibility = false)
        : shouldDisableWithAccessibility(disableWithAccessibility) {}

    void Inject(engine::Container& container) override;
    bool ShouldBeActive() const override;

    bool shouldDisableWithAccessibility;

private:
    const AccessibilityManager* m_Manager = nullptr;
};

// By the names of the login modes.
class LoginAccessModeComponent : public ModeComponent {
public:
    explicit LoginAccessModeComponent(std::vector<std::string> names) : enableMask(std::move(names)) {}

    void Inject(engine::Container& container) override;
    bool ShouldBeActive() const override;

    std::vector<std::string> enableMask;

private:
    const LoginAccessMode* m_LoginAccessMode = nullptr;
};

// This machine is no mobile device, so it hides what is meant for those alone.
class MobileModeComponent : public ModeComponent {
public:
    explicit MobileModeComponent(bool activeOnMobile = true) : shouldBeActiveOnMobile(activeOnMobile) {}

    bool ShouldBeActive() const override;

    bool shouldBeActiveOnMobile;
};

// By the profile of its container, such as that of a list's row.
class OnlineProfileModeComponent : public ModeComponent {
public:
    explicit OnlineProfileModeComponent(bool disableWithOnlineProfile = false)
        : shouldDisableWithOnlineProfile(disableWithOnlineProfile) {}

    void Inject(engine::Container& container) override;
    bool ShouldBeActive() const override;

    bool shouldDisableWithOnlineProfile;

private:
    profiles::IProfile* m_Profile = nullptr;
};

// For what needs a game that can be started afresh.
class ResetProgressionModeComponent : public ModeComponent {
public:
    void Inject(engine::Container& container) override;
    bool ShouldBeActive() const override { return m_ResetProgressionCommand != nullptr; }

private:
    const IResetProgressionCommand* m_ResetProgressionCommand = nullptr;
};

// An empty mask says nothing.
class RuntimePlatformModeComponent : public ModeComponent {
public:
    using Platforms = std::vector<engine::RuntimePlatform>;

    explicit RuntimePlatformModeComponent(Platforms enable = {}, Platforms disable = {})
        : enableMask(std::move(enable)), disableMask(std::move(disable)) {}

    bool ShouldBeActive() const override;

    Platforms enableMask;
    Platforms disableMask;
};

class UserTypeModeComponent : public ModeComponent {
public:
    explicit UserTypeModeComponent(std::vector<UserType> types) : enableMask(std::move(types)) {}

    void Inject(engine::Container& container) override;
    bool ShouldBeActive() const override;

    std::vector<UserType> enableMask;

private:
    const IUserTypeManager* m_UserTypeManager = nullptr;
};

// Not for a game in a browser.
class NotForWebGL : public engine::Component {
protected:
    void OnEnable() override;
};

}  // namespace accounts
