#pragma once

#include "gui/app/IAppContextServiceLayer.h"

namespace profiles {
class IProfileSessionManager;
}

namespace shell {

// The game in the school's account services. Its menus offer no way out of their own: the school's status button lies
// over them. A school asks for no ratings, and imposes no language.
class CorvaneAccountServiceLayer : public gui::IAppContextServiceLayer {
public:
    explicit CorvaneAccountServiceLayer(profiles::IProfileSessionManager& profileSessionManager)
        : m_ProfileSessionManager(profileSessionManager) {}

    gui::ServiceLayer Type() const override { return gui::ServiceLayer::Corvane; }
    bool CanShowRateAppDialog() const override { return false; }
    bool CanShowParentArea() const override { return false; }
    bool UsesExternalProfile() const override { return true; }
    bool CanShowAppsHub() const override { return false; }
    bool CanShowOptionsMenu() const override { return true; }
    bool CanShowQuitButton() const override { return false; }
    bool CanUseDiplomaFeature() const override { return false; }

    // Quits the session of the child who is playing, if there is one.
    void GoToParentArea() override;
    engine::Task<> RequestRateApp() override;
    engine::Subscription SetupLanguage(LanguageHandler handler) override;

private:
    profiles::IProfileSessionManager& m_ProfileSessionManager;
};

}  // namespace shell
