#pragma once

#include "gui/app/IAppContextServiceLayer.h"

namespace shell {

// The game on its own: it shows its own options, quit button and diplomas, and chooses its own language.
// There is no host to leave for or to rate in, so asking for either is an InvalidOperationError.
class DefaultServiceLayer : public gui::IAppContextServiceLayer {
public:
    gui::ServiceLayer Type() const override { return gui::ServiceLayer::Default; }
    bool CanShowRateAppDialog() const override { return false; }
    bool CanShowParentArea() const override { return true; }
    bool UsesExternalProfile() const override { return false; }
    bool CanShowAppsHub() const override { return false; }
    bool CanShowOptionsMenu() const override { return true; }
    bool CanShowQuitButton() const override { return true; }
    bool CanUseDiplomaFeature() const override { return true; }

    void GoToParentArea() override;
    engine::Task<> RequestRateApp() override;
    engine::Subscription SetupLanguage(LanguageHandler handler) override;
};

}  // namespace shell
