#include "engine/app/CommandLine.h"
#include "engine/app/Program.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/settings/Deployment.h"
#include "gui/app/AppStatusManager.h"
#include "leveltools/ToolScene.h"
#include "play/replay/InputInfoReader.h"
#include "shell/developer/LevelShortcut.h"
#include "shell/root/StartGame.h"

namespace {

const engine::Option autoplay{"--autoplay", "", "lets the recorded solutions win the levels, in a save of its own"};
const engine::Option debug{"--debug", "", "shows the developers' controls, on the screens that have some"};

void Start(const std::string& firstScene) {
    framework::Deployment::UseFile();
    play::InputInfoReader::m_SolutionTester = autoplay.IsSet();
    if (debug.IsSet()) gui::AppStatusManager::editorMode = gui::AppStatusManager::EditorMode::Debug;
    if (const auto shortcut = shell::LevelShortcut::FromCommandLine()) {
        shortcut->Start();
    } else {
        const bool forDevelopers = autoplay.IsSet() || leveltools::ToolScene::Exists(firstScene);
        shell::StartHost(firstScene,
                         forDevelopers ? profiles::Profile(shell::kDeveloperProfile, "") : profiles::Profile());
    }
}

}  // namespace

int main(int argc, char** argv) {
    const engine::Program duzavur{
        .title = "Duzavur",
        .icon = "AppIcons/com.corvane.duzavur",
        .version = framework::AppInfoUtility::GetVersion,
        // That of the host.
        .firstScene = "",
        .checkOptions = [] { shell::LevelShortcut::FromCommandLine(); },
        .start = Start,
    };
    return engine::Run(duzavur, argc, argv);
}
