#pragma once

#include <string>

#include "engine/tasks/Task.h"
#include "framework/scenes/SceneContext.h"

namespace framework {

// Where the container of a new scene goes, seen from the scene that loads it.
enum class LoadSceneRelationship {
    None,     // it finds its parent by itself
    Child,    // inside the loading scene's
    Sibling,  // beside it, with the same parents
};

struct SceneLoad {
    std::string sceneName;
    // Single replaces the scenes below the new scene's parent, or all scenes when that parent is the root.
    engine::LoadSceneMode mode = engine::LoadSceneMode::Single;
    LoadSceneRelationship relationship = LoadSceneRelationship::None;
    // Run on the new container before and after the scene's own installer.
    Installer extraBindings{};
    Installer extraBindingsLate{};
};

// Loads scenes so that their containers nest. Each container holds its own.
// A load goes on even though it unloads the scene that asked for it, so that scene had better not await it.
// Loads are not queued: start one at a time.
class ISceneContextLoader {
public:
    virtual ~ISceneContextLoader() = default;

    // None for the loader of the root container.
    virtual SceneContext* Context() const = 0;
    static bool IsLoaded(std::string_view sceneName) { return engine::Scenes::Find(sceneName) != nullptr; }

    // Answers the new scene's own loader. An unknown name fails before anything is unloaded.
    virtual engine::Task<ISceneContextLoader*> LoadSceneAsync(SceneLoad load) = 0;
    virtual engine::Task<> UnloadSceneAsync(std::string sceneName) = 0;

    engine::Task<ISceneContextLoader*> LoadSceneAsync(std::string sceneName, engine::LoadSceneMode mode,
                                                      LoadSceneRelationship relationship) {
        return LoadSceneAsync({std::move(sceneName), mode, relationship});
    }

    // Leaves the load to this scene or the first of its ancestors that has that name or contract.
    engine::Task<ISceneContextLoader*> LoadSceneInAncestorContext(std::string contractOrSceneName, SceneLoad load);
};

}  // namespace framework
