#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/container/Container.h"
#include "engine/scene/Scenes.h"

namespace framework {

// Adds bindings to a container that has not started yet.
using Installer = std::function<void(engine::Container&)>;

// Ties a scene to its own container, nested in that of its parent scene or else in the app's root container.
// Every scene that a loader loads gets one; a scene's builder calls Create only to bind something or to name contracts.
// The container owns its context, and also holds the ISceneContextLoader with which the scene loads the next.
class SceneContext {
public:
    struct Settings {
        // Names by which other scenes find this one as their parent or ancestor.
        std::vector<std::string> contractNames{};
        // Where the container belongs when the loader doesn't say.
        std::vector<std::string> parentContractNames{};
        Installer install{};
    };

    // What whoever loads a scene decides about its container.
    struct Preparation {
        // Empty lets the scene find its parent by itself.
        engine::Container::Parents parents{};
        // Run before and after the scene's own installer.
        Installer extraBindings{};
        Installer extraBindingsLate{};
    };

    // Gives the scene its container, installs the bindings and starts it. For a scene's builder.
    static SceneContext& Create(engine::Scene& scene, const Settings& settings);
    // The same for the app's root container, which goes with the kept scene.
    static engine::Container& CreateRoot(const Installer& install);
    // Loads a scene at once, with a context. Not from a component's hook: those use their loader.
    static SceneContext& LoadScene(std::string_view sceneName, engine::LoadSceneMode mode, Preparation preparation);

    // None for a scene without a context, and for the kept scene.
    static SceneContext* Of(const engine::Scene& scene);
    // The contexts of the loaded scenes, oldest first.
    static std::vector<SceneContext*> Registry();

    SceneContext(engine::Scene& scene, std::vector<std::string> contractNames);

    const std::string& SceneName() const { return m_SceneName; }
    // None once the scene is being unloaded.
    engine::Scene* GetScene() const { return m_Scene.Get(); }
    std::shared_ptr<engine::Container> GetContainer() const { return m_Container.lock(); }
    bool HasContract(std::string_view name) const;
    bool IsAncestorOrContractScene(std::string_view name) const { return name == m_SceneName || HasContract(name); }

    // These leave out the root, which is no scene context.
    std::vector<SceneContext*> GetParentContexts() const;
    SceneContext* GetParentContext() const;
    std::vector<SceneContext*> GetAncestorContexts() const;
    bool IsAncestorOf(const SceneContext& candidate) const;

private:
    engine::Ref<engine::Scene> m_Scene;
    std::string m_SceneName;
    std::weak_ptr<engine::Container> m_Container;
    std::vector<std::string> m_ContractNames;
};

}  // namespace framework
