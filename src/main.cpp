#include "engine/app/Program.h"
#include "shell/root/StartGame.h"

int main(int argc, char** argv) {
    const engine::Program duzavur{
        .title = "Duzavur",
        .firstScene = "ScMenuLevel",
        .start = shell::StartGame,
    };
    return engine::Run(duzavur, argc, argv);
}
