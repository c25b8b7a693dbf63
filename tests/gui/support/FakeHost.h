#pragma once

#include <optional>
#include <string>
#include <utility>

#include "gui/app/IAppContextServiceLayer.h"

namespace test {

// A host that allows what a test says, and can change its mind about the language.
// Left alone it is like no host at all.
class FakeHost : public gui::IAppContextServiceLayer {
public:
    gui::ServiceLayer Type() const override { return gui::ServiceLayer::Default; }
    bool CanShowRateAppDialog() const override { return false; }
    bool CanShowParentArea() const override { return false; }
    bool UsesExternalProfile() const override { return false; }
    bool CanShowAppsHub() const override { return false; }
    bool CanShowOptionsMenu() const override { return m_AllowsOptions; }
    bool CanShowQuitButton() const override { return true; }
    bool CanUseDiplomaFeature() const override { return true; }

    void GoToParentArea() override {}
    engine::Task<> RequestRateApp() override { return engine::CompletedTask(); }
    engine::Subscription SetupLanguage(LanguageHandler handler) override {
        handler(m_Language);
        return m_LanguageChanged.Subscribe(std::move(handler));
    }

    void ImposeLanguage(std::optional<std::string> name) {
        m_Language = std::move(name);
        m_LanguageChanged(m_Language);
    }

    bool m_AllowsOptions = true;

private:
    std::optional<std::string> m_Language;
    engine::Event<const std::optional<std::string>&> m_LanguageChanged;
};

}  // namespace test
