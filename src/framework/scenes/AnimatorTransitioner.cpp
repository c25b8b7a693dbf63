/*
 * Fires a trigger on the animator and then waits a set time, after which the intro or outro counts
 * as done.
 */
#include "framework/scenes/AnimatorTransitioner.h"

#include "engine/canvas/Node.h"
#include "engine/tasks/Waits.h"

namespace framework {

using namespace engine;

Task<> AnimatorTransitioner::Play(std::string trigger, float seconds, CancellationToken token) {
    if (!animator) animator = ui::Node::Get<Animator>(Object());
    animator->SetTrigger(trigger);
    co_await Delay(seconds, token);
}

}  // namespace framework
