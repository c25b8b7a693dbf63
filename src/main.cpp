#include "engine/app/Program.h"
#include "engine/scene/Scenes.h"

int main(int argc, char** argv) {
    const engine::Program duzavur{
        .title = "Duzavur",
        .firstScene = "ScMenuLevel",
        .start = [](const std::string& scene) { engine::Scenes::Load(scene); },
    };
    return engine::Run(duzavur, argc, argv);
}
