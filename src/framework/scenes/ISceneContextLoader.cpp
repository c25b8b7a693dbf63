/*
 * Loads a scene through the loader of a chosen context instead of the caller's own. The search
 * tries the current context, then its ancestors in the order given, and the first match supplies
 * the loader.
 */
#include "framework/scenes/ISceneContextLoader.h"

#include <fmt/core.h>

#include "engine/core/Errors.h"

namespace framework {
namespace {

using namespace engine;

SceneContext& FindSelfOrAncestor(SceneContext* self, const std::string& name) {
    if (self) {
        if (self->IsAncestorOrContractScene(name)) return *self;
        for (SceneContext* ancestor : self->GetAncestorContexts()) {
            if (ancestor->IsAncestorOrContractScene(name)) return *ancestor;
        }
    }
    throw InvalidOperationError(
        fmt::format("Scene {} has no ancestor with contract {}", self ? self->SceneName() : "(root)", name));
}

}  // namespace

Task<ISceneContextLoader*> ISceneContextLoader::LoadSceneInAncestorContext(std::string contractOrSceneName,
                                                                           SceneLoad load) {
    // This is no coroutine, so a failed search would throw straight at the caller; the catch turns
    // an Error into a failed task instead.
    try {
        auto& loader =
            FindSelfOrAncestor(Context(), contractOrSceneName).GetContainer()->Resolve<ISceneContextLoader>();
        return loader.LoadSceneAsync(std::move(load));
    } catch (const Error&) {
        return FailedTask<ISceneContextLoader*>(std::current_exception());
    }
}

}  // namespace framework
