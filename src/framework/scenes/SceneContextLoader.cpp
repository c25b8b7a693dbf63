/*
 * Turns a request into a load below the right scene. Whatever depends on the loader that was
 * asked, its target and the parent containers, is worked out before the first wait; after it, only
 * local values are used. Then the scenes to be replaced go, the new one is built, and the caller
 * gets that scene's loader once it has settled.
 */
#include "framework/scenes/SceneContextLoader.h"

#include <fmt/core.h>

#include <ranges>

#include "engine/core/Errors.h"
#include "engine/tasks/Waits.h"

namespace framework {
namespace {

using namespace engine;

constexpr int kFramesToSettle = 3;

void UnloadDescendantsOf(const SceneContext& ancestor) {
    const std::vector<SceneContext*> contexts = SceneContext::Registry();
    // The registry runs from oldest to youngest, so going backwards ends nested scenes before
    // those they depend on. It is a copy, which unloading doesn't disturb.
    for (const SceneContext* context : std::views::reverse(contexts)) {
        if (ancestor.IsAncestorOf(*context)) Scenes::Unload(*context->GetScene());
    }
}

}  // namespace

LoadSceneRelationship SceneContextLoader::GetLoadSceneRelationshipPatch(const std::string& sceneName,
                                                                        LoadSceneRelationship relationship) const {
    if (!m_Settings) return relationship;
    // Going backwards lets the last entry decide. If a scene is listed with a contract and later
    // without one, the relationship stays as asked.
    for (const auto& [scene, parentContract] : std::views::reverse(m_Settings->scenes)) {
        if (scene.SceneName() == sceneName) return parentContract.empty() ? relationship : LoadSceneRelationship::None;
    }
    return relationship;
}

Task<ISceneContextLoader*> SceneContextLoader::LoadSceneAsync(SceneLoad load) {
    return Load(this, std::move(load));
}

Task<ISceneContextLoader*> SceneContextLoader::Load(const SceneContextLoader* asked, SceneLoad load) {
    if (!Scenes::Exists(load.sceneName)) throw ArgumentError(fmt::format("There is no scene \"{}\"", load.sceneName));
    // The target follows the relationship as asked, the parents the patched one. A Child load of a
    // scene with a configured contract thus still replaces what is below the asking scene, but the
    // new scene looks for its parent itself.
    const SceneContext* const target = asked->TargetFor(load.relationship);
    const LoadSceneRelationship relationship = asked->GetLoadSceneRelationshipPatch(load.sceneName, load.relationship);
    SceneContext::Preparation preparation{asked->ParentsFor(relationship), std::move(load.extraBindings),
                                          std::move(load.extraBindingsLate)};

    // From here on the loader may be gone. The target is not: its end would cancel the wait.
    const CancellationToken targetLives = target ? target->GetContainer()->Token() : CancellationToken();
    co_await NextFrame(targetLives);
    if (target && load.mode == LoadSceneMode::Single) UnloadDescendantsOf(*target);
    // A Single load by the engine would also end the target and its ancestors. So with a target
    // its descendants are unloaded by hand, and the new scene is added.
    const LoadSceneMode mode = target ? LoadSceneMode::Additive : load.mode;
    Container& container = *SceneContext::LoadScene(load.sceneName, mode, std::move(preparation)).GetContainer();

    // The container's token ends the wait if the new scene is unloaded meanwhile, so the reference
    // isn't used after that.
    co_await DelayFrames(kFramesToSettle, container.Token());
    co_return &container.Resolve<SceneContextLoader>();
}

Task<> SceneContextLoader::UnloadSceneAsync(std::string sceneName) {
    return Scenes::UnloadAsync(std::move(sceneName));
}

// The scene below which the new one goes; none when that is the root, or for the new scene to decide.
SceneContext* SceneContextLoader::TargetFor(LoadSceneRelationship relationship) const {
    switch (relationship) {
    case LoadSceneRelationship::None: return nullptr;
    // None for the root's loader, so a Single load from there replaces all scenes.
    case LoadSceneRelationship::Child: return m_Context;
    case LoadSceneRelationship::Sibling:
        if (!m_Context) throw InvalidOperationError("The root container has no siblings");
        return m_Context->GetParentContext();
    }
    throw ArgumentError("relationship");
}

Container::Parents SceneContextLoader::ParentsFor(LoadSceneRelationship relationship) const {
    // Empty parents leave the choice to SceneContext::Create. A sibling gets all parents of the
    // asking scene, though TargetFor names only the first.
    if (!m_Context || relationship == LoadSceneRelationship::None) return {};
    const auto container = m_Context->GetContainer();
    return relationship == LoadSceneRelationship::Child ? Container::Parents{container} : container->ParentContainers();
}

}  // namespace framework
