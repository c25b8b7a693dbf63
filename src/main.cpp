#include "engine/app/Program.h"
#include "framework/settings/Deployment.h"
#include "shell/developer/LevelShortcut.h"
#include "shell/root/StartGame.h"

namespace {

void Start(const std::string& firstScene) {
    framework::Deployment::UseFile();
    if (const auto shortcut = shell::LevelShortcut::FromCommandLine()) {
        shortcut->Start();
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
