#pragma once

#include <string>
#include <vector>

#include "framework/core/SceneField.h"
#include "framework/scenes/ISceneContextLoader.h"
#include "framework/scenes/TransitionerManager.h"
#include "profiles/sessions/ProfileSessionManager.h"
#include "profiles/sync/SynchronizerManager.h"

namespace accounts {

// A scene loader round another one: it loads behind a cover, and takes that moment to bring in a newer save that the
// game has refused while the child was playing. The game is then reloaded with it, in place of the scene that was
// asked for, and the answer is none. A failure of that is logged, and the scene is loaded all the same.
// Left alone it does this for no scene. It is for a build that plugs it in; ours doesn't.
class SceneContextLoaderSynchronizerTransitioner : public framework::ISceneContextLoader, public engine::Owner {
public:
    struct Settings {
        std::vector<framework::SceneField> syncProfileStateConflictWhenOnLoadedScenes;
        // After which the memory of unseen pictures is given back.
        std::vector<framework::SceneField> unloadResourcesWhenOnLoadedScenes;
    };

    SceneContextLoaderSynchronizerTransitioner(
        const Settings& settings, framework::ISceneContextLoader& enclosed,
        framework::ITransitionerManager& transitionerManager,
        profiles::ISynchronizerManager<profiles::IProfile>& profileSynchronizerManager,
        profiles::IProfileSessionManager& profileSessionManager)
        : m_Parts{settings, &enclosed, &transitionerManager, &profileSynchronizerManager, &profileSessionManager} {}
    ~SceneContextLoaderSynchronizerTransitioner() override { End(); }

    framework::SceneContext* Context() const override { return m_Parts.enclosed->Context(); }

    using ISceneContextLoader::LoadSceneAsync;
    engine::Task<ISceneContextLoader*> LoadSceneAsync(framework::SceneLoad load) override;
    engine::Task<> UnloadSceneAsync(std::string sceneName) override {
        return m_Parts.enclosed->UnloadSceneAsync(std::move(sceneName));
    }

private:
    // Copied into each load, which may unload the scene of this loader. Only `enclosed` may go with that scene.
    struct Parts {
        Settings settings;
        framework::ISceneContextLoader* enclosed;
        framework::ITransitionerManager* transitionerManager;
        profiles::ISynchronizerManager<profiles::IProfile>* profileSynchronizerManager;
        profiles::IProfileSessionManager* profileSessionManager;
    };

    static engine::Task<ISceneContextLoader*> LoadBehindCover(Parts parts, engine::CancellationToken gone,
                                                              framework::SceneLoad load);
    static engine::Task<> Load(Parts parts, engine::CancellationToken gone, framework::SceneLoad load,
                               std::shared_ptr<ISceneContextLoader*> loaded);
    static engine::Task<bool> TrySyncProfileStateConflict(Parts parts, std::string sceneName);

    Parts m_Parts;
};

}  // namespace accounts
