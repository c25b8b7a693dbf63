#pragma once

#include "engine/scene/Component.h"
#include "framework/core/CommandAssets.h"
#include "framework/core/SceneField.h"

// What the family hub has the game do: start for a child, make room for a screen of the hub, forget what it has saved.
namespace shell {

// Also how the game is loaded again, with another save.
struct StartGameCommand : framework::CommandScriptableObject {
    StartGameCommand(framework::SceneField context, framework::SceneField first)
        : profileContext(std::move(context)), landing(std::move(first)) {}

    engine::Task<> Execute(engine::CancellationToken token, framework::Progress progress) override;

    // That of the child who plays, and in it the first scene.
    framework::SceneField profileContext;
    framework::SceneField landing;
};

// Back to the hub.
struct LoadGameSettingsMenuCommand : framework::CommandScriptableObject {
    engine::Task<> Execute(engine::CancellationToken token, framework::Progress progress) override;

    std::string sceneName = "TovariFamilyGameMenu";
};

// Before the hub's first screen opens over the game: the game goes to its title, which then ignores every click.
struct BeforeShowUIModalCommand : framework::CommandScriptableObject {
    engine::Task<> Execute(engine::CancellationToken token, framework::Progress progress) override;
};

struct AfterCloseUIModalCommand : framework::CommandScriptableObject {
    engine::Task<> Execute(engine::CancellationToken token, framework::Progress progress) override;
};

// Empties the settings file of an earlier release. The children's saves stay.
struct ClearGameDataCommandScriptableObject : framework::CommandScriptableObject {
    engine::Task<> Execute(engine::CancellationToken token, framework::Progress progress) override;
};

// Leaves its scene for another as soon as it starts.
struct SceneLoader : engine::Component {
    explicit SceneLoader(framework::SceneField target) : scene(std::move(target)) {}

    void Start() override;

    framework::SceneField scene;
};

}  // namespace shell
