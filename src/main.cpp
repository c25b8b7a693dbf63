#include "engine/app/Program.h"
#include "framework/settings/Deployment.h"
#include "shell/developer/LevelShortcut.h"
#include "shell/menus/ChapterChoice.h"
#include "shell/root/StartGame.h"

namespace {

void Start(const std::string& firstScene) {
    framework::Deployment::UseFile();
    if (const auto shortcut = shell::LevelShortcut::FromCommandLine()) {
        shortcut->Start();
    } else {
        shell::StartGame(firstScene, shell::StartFurthestChapter);
    }
}

}  // namespace

int main(int argc, char** argv) {
    const engine::Program duzavur{
        .title = "Duzavur",
        .firstScene = "ScMenuLevel",
        .checkOptions = [] { shell::LevelShortcut::FromCommandLine(); },
        .start = Start,
    };
    return engine::Run(duzavur, argc, argv);
}
