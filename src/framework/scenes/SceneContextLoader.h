#pragma once

#include <string>
#include <vector>

#include "framework/core/SceneField.h"
#include "framework/scenes/ISceneContextLoader.h"

namespace framework {

// The loader that every container has. In the frame after the request it unloads what the new scene replaces,
// youngest first and each to its very end, and builds the new one, so no frame is drawn in between.
// The task ends three frames later, when the new scene has started.
class SceneContextLoader : public ISceneContextLoader {
public:
    // Bind one in a container to give it to the loaders of that container and all below it.
    struct Settings {
        struct SceneSettings {
            SceneField scene;
            // When set, the scene names its parent by contract, and the loader imposes none.
            std::string parentContract;
        };

        // Of two entries for one scene, the later counts.
        std::vector<SceneSettings> scenes;
    };

    // Either may be none.
    SceneContextLoader(SceneContext* context, const Settings* settings) : m_Context(context), m_Settings(settings) {}

    SceneContext* Context() const override { return m_Context; }
    LoadSceneRelationship GetLoadSceneRelationshipPatch(const std::string& sceneName,
                                                        LoadSceneRelationship relationship) const;

    using ISceneContextLoader::LoadSceneAsync;
    engine::Task<ISceneContextLoader*> LoadSceneAsync(SceneLoad load) override;
    engine::Task<> UnloadSceneAsync(std::string sceneName) override;

private:
    // No member, because it may unload the scene of the loader that was asked.
    static engine::Task<ISceneContextLoader*> Load(const SceneContextLoader* asked, SceneLoad load);
    SceneContext* TargetFor(LoadSceneRelationship relationship) const;
    engine::Container::Parents ParentsFor(LoadSceneRelationship relationship) const;

    SceneContext* m_Context;
    const Settings* m_Settings;
};

}  // namespace framework
