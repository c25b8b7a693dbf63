#include "engine/app/CommandLine.h"
#include "engine/app/Program.h"
#include "framework/settings/Deployment.h"
#include "play/replay/InputInfoReader.h"
#include "shell/developer/LevelShortcut.h"
#include "shell/root/StartGame.h"

namespace {

const engine::Option autoplay{"--autoplay", "", "lets the recorded solutions win the levels, in a save of its own"};

void Start(const std::string& firstScene) {
    framework::Deployment::UseFile();
    play::InputInfoReader::m_SolutionTester = autoplay.IsSet();
    if (const auto shortcut = shell::LevelShortcut::FromCommandLine()) {
        shortcut->Start();
    } else if (autoplay.IsSet()) {
        shell::StartGame(firstScene, {}, {shell::kDeveloperProfile, ""});
    } else {
        shell::StartGame(firstScene);
    }
}

}  // namespace

int main(int argc, char** argv) {
    const engine::Program duzavur{
        .title = "Duzavur",
        .firstScene = "Intro",
        .checkOptions = [] { shell::LevelShortcut::FromCommandLine(); },
        .start = Start,
    };
    return engine::Run(duzavur, argc, argv);
}
