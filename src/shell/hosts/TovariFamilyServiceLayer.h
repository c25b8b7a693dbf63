#pragma once

#include "gui/app/IAppContextServiceLayer.h"

namespace hub {
class TovariFamilyManager;
}

namespace shell {

// The game in the family hub, which is its parent area, offers the rating, and chooses the language. The hub has
// settings of its own, so the game shows none.
class TovariFamilyServiceLayer : public gui::IAppContextServiceLayer {
public:
    explicit TovariFamilyServiceLayer(hub::TovariFamilyManager& tovari) : m_Tovari(tovari) {}

    gui::ServiceLayer Type() const override { return gui::ServiceLayer::Tovari; }
    bool CanShowRateAppDialog() const override { return true; }
    bool CanShowParentArea() const override { return true; }
    bool UsesExternalProfile() const override { return true; }
    bool CanShowAppsHub() const override { return true; }
    bool CanShowOptionsMenu() const override { return false; }
    bool CanShowQuitButton() const override { return false; }
    bool CanUseDiplomaFeature() const override { return false; }

    void GoToParentArea() override;
    engine::Task<> RequestRateApp() override;
    // A language that the game doesn't speak imposes none.
    engine::Subscription SetupLanguage(LanguageHandler handler) override;

private:
    hub::TovariFamilyManager& m_Tovari;
};

}  // namespace shell
