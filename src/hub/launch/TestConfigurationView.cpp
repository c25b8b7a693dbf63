#include "hub/launch/TestConfigurationView.h"

#include "engine/scene/SceneObject.h"
#include "framework/kit/FocusRing.h"
#include "framework/settings/SettingsAsset.h"
#include "hub/core/SceneTransitioner.h"
#include "hub/launch/IntroScene.h"

namespace hub {

using namespace engine;
using namespace framework::kit;

namespace {

const framework::SettingsAsset<TestSettings> testSettings{"TestSettings"};

Task<> LoadHub(TestSettings settings) {
    SceneObject& carrier = SceneObject::Create("TestStart");
    carrier.AddComponent<TestStart>().settings = std::move(settings);
    carrier.KeepAcrossScenes();
    co_await Scenes::LoadAsync(kIntroScene);
}

const SceneEntry entry{kTestConfigurationScene, [](Scene& scene) {
                           Mount(Embed<TestConfigurationView>("TestConfiguration"), scene);
                           Mount(FocusRing::Layer(), scene);
                       }};

}  // namespace

TestSettings TestSettings::Load() {
    return testSettings.Load();
}

Node TestConfigurationView::Tree() {
    // clang-format off
    return ScreenLayer("Canvas", {
        Stack("Ground").Plate({"Hub/Morning"}),
        Column("Panel", {.padding = {36, 48, 52}, .gap = 12}, {
            Text("Title", kTitle).Says("Test configuration"),
            Switch("clearDataToggle").Says("Clear data").Into(clearDataToggle),
            Switch("useTestAnalytics").Says("Test analytics").Into(useTestAnalytics),
            DropdownRow("backendDomains").Into(backendDomains),
            DropdownRow("profileSynchronizationModes").Into(profileSynchronizationModes),
            PrimaryButton("startButton").Says("Start").OnClick([this] { StartHub(); }),
        }).Plate(kSheet).At(kCenter).Width(560).Or(Upright().Width(367).Padding({32, 32, 44})),
    });
    // clang-format on
}

void TestConfigurationView::Start() {
    View::Start();
    std::vector<std::string> domains;
    for (int value = 0; value <= static_cast<int>(BackendEnvironment::stub); ++value) {
        domains.emplace_back(NameOf(static_cast<BackendEnvironment>(value)));
    }
    backendDomains->SetOptions(std::move(domains));
    profileSynchronizationModes->SetOptions({"Synchronized", "Local"});

    clearDataToggle->onValueChanged.Add(*this, [this](bool on) { m_TestSettings.freshStart = on; });
    useTestAnalytics->onValueChanged.Add(*this, [this](bool on) { m_TestSettings.useTestAnalytics = on; });
    backendDomains->onValueChanged.Add(
        *this, [this](int choice) { m_TestSettings.backendEnvironment = static_cast<BackendEnvironment>(choice); });
    profileSynchronizationModes->onValueChanged.Add(*this, [this](int choice) {
        m_TestSettings.profileSystemInstallationSyncMode = static_cast<ProfileSystemInstaller::SyncMode>(choice);
    });
}

void TestConfigurationView::StartHub() {
    m_TestSettings.TestEnvironment = true;
    const std::function<Task<>()> load = [settings = m_TestSettings] { return LoadHub(settings); };
    SceneTransitioner::Start(load, 0, true);
}

}  // namespace hub
