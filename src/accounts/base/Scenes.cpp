/*
 * Replaces the open scenes by another within a transition, whose callback keeps its own copy of
 * the name for when the load begins.
 */
#include "accounts/base/Scenes.h"

#include "framework/core/Commands.h"
#include "framework/scenes/TransitionerManager.h"

namespace accounts {

using namespace engine;

Task<> GoToScene(framework::ITransitionerManager& transitions, std::string scene) {
    return transitions.Transition([scene = std::move(scene)](CancellationToken token) {
        return framework::LoadSceneCommand(scene, LoadSceneMode::Single).Execute(std::move(token), {});
    });
}

}  // namespace accounts
