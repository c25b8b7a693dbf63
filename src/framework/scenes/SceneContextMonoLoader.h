#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "framework/scenes/ISceneContextLoader.h"

namespace framework {

class ITransitioner;

// Something to watch before a load begins.
class ISceneLoaderAnimation {
public:
    virtual ~ISceneLoaderAnimation() = default;
    virtual engine::Task<> Animate() = 0;
};

// Loads one scene by itself, on request or at a chosen moment, optionally behind the container's transitioner.
// A scene that is already there is not loaded again. A failure is logged, and the screen is uncovered all the same. For
// a host that begins with a scene of its own; ours ask the `SceneContextLoader`.
class SceneContextMonoLoader : public engine::Component {
public:
    enum class LoadEvent { None, Created, Started, Escape };

    struct Settings {
        SceneLoad load{.sceneName = {}, .relationship = LoadSceneRelationship::Child};
        LoadEvent loadOnEvent = LoadEvent::None;
        bool transitionEnabled = false;
        // When set, that ancestor loads the scene.
        std::string ancestorContextContractOrSceneName{};
    };

    explicit SceneContextMonoLoader(Settings settings, ISceneLoaderAnimation* loaderAnimation = nullptr)
        : m_Settings(std::move(settings)), m_Animation(loaderAnimation) {}

    const Settings& GetSettings() const { return m_Settings; }
    bool IsLoaded() const { return m_IsLoaded; }

    void SetIsLoaded(bool isLoaded) { m_IsLoaded = isLoaded; }
    void SetLoadOnEvent(LoadEvent event) { m_Settings.loadOnEvent = event; }
    void Load() { LoadAsync(); }
    engine::Task<> LoadAsync();

    void Inject(engine::Container& container) override;

private:
    void OnCreate() override { LoadOn(LoadEvent::Created); }
    void Start() override { LoadOn(LoadEvent::Started); }
    void Update() override;

    void LoadOn(LoadEvent event);
    // No member, because the load may well destroy this component, and the outro must play all the same.
    static engine::Task<> LoadBehind(std::shared_ptr<ITransitioner> transitioner,
                                     engine::Ref<SceneContextMonoLoader> self);
    engine::Task<ISceneContextLoader*> LoadScene();

    Settings m_Settings;
    ISceneLoaderAnimation* m_Animation;
    ISceneContextLoader* m_Loader = nullptr;
    // Shares in the container that owns it: the outro plays after the load, which may have ended that container.
    std::shared_ptr<ITransitioner> m_Transitioner;
    bool m_IsLoaded = false;
};

}  // namespace framework
