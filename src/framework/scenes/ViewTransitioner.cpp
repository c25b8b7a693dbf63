#include "framework/scenes/ViewTransitioner.h"

#include "engine/tasks/Waits.h"

namespace framework {

using namespace engine;

Task<> ViewTransitioner::Intro(CancellationToken) {
    return Play(true, introDuration);
}

Task<> ViewTransitioner::Outro(CancellationToken) {
    return Play(false, outroDuration);
}

Task<> ViewTransitioner::Play(bool visible, float seconds) {
    if (!view) view = Object().GetComponentInChildren<View>();
    // A cover is made for its intro, so its view has not started yet, and would appear without a fade or not at all.
    if (!Required(view, "Missing view of the transition").IsInitialized()) view->Initialize(!visible);
    view->SetVisible(visible);
    co_await Delay(seconds);
}

}  // namespace framework
