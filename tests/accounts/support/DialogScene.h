#pragma once

#include <functional>

#include "accounts/dialogs/UserChoiceDialog.h"
#include "accounts/dialogs/UserDialogManager.h"
#include "engine/support/TestBench.h"
#include "framework/localization/AccountServicesLocales.h"
#include "framework/localization/LegacyLocalizationManager.h"
#include "framework/scenes/SceneContext.h"

namespace test {

// A bench with one scene that has the school's texts and its dialogs, and whatever a test adds.
class DialogScene {
public:
    explicit DialogScene(std::function<void(engine::Scene&)> build = {}) : m_Build(std::move(build)) { Open(); }

    accounts::IUserDialogManager& Dialogs() { return GetContainer().Resolve<accounts::IUserDialogManager>(); }
    engine::Container& GetContainer() { return *engine::Scenes::Find("Screen")->GetContainer(); }

    void Open() {
        engine::Scenes::Load("Screen");
        bench.RunFrames();
    }
    void Close() { engine::Scenes::Unload(*engine::Scenes::Find("Screen")); }

private:
    void Build(engine::Scene& scene) {
        const auto install = [&](engine::Container& container) {
            m_Languages.Install(container);
            framework::LegacyLocalizationManagerInstaller().InstallBindings(container);
            accounts::UserDialogSystemMonoInstaller(scene).InstallBindings(container);
        };
        framework::SceneContext::Create(scene, {.install = install});
        if (m_Build) m_Build(scene);
    }

    std::function<void(engine::Scene&)> m_Build;
    framework::GlocalizationScriptableInstaller m_Languages = framework::AccountServicesGlocalization();
    const engine::SceneEntry m_Entry{"Screen", [this](engine::Scene& scene) { Build(scene); }};

public:
    TestBench bench;
};

}  // namespace test
