#include "framework/views/CanvasGroupViewAnimator.h"

#include <cmath>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/core/Time.h"

namespace framework {

using namespace engine;

namespace {

CanvasGroup& GroupOf(SceneObject& object) {
    CanvasGroup* const group = object.GetComponent<CanvasGroup>();
    return group ? *group : object.AddComponent<CanvasGroup>();
}

}  // namespace

void CanvasGroupViewAnimator::Initialize(bool visible) {
    m_FadingTo.reset();
    GroupOf(Object()).alpha = visible ? 1 : 0;
    SetDrawn(visible);
    SetTouchable(visible);
}

Routine CanvasGroupViewAnimator::SetVisibleAnimation(bool visible) {
    StopRoutines();
    StartRoutine(FadeCanvasAnimation(visible));
    co_return;
}

Routine CanvasGroupViewAnimator::FadeCanvasAnimation(bool visible) {
    const float from = GroupOf(Object()).alpha;
    const float way = (visible ? 1 : 0) - from;
    const Fade fade = visible ? m_In : m_Out;
    const float duration = std::abs(way) * fade.duration;
    m_FadingTo = visible;
    if (visible) SetDrawn(true);
    // At once, or a double tap would answer a dialog twice.
    SetTouchable(visible);
    for (float elapsed = 0; elapsed < duration;) {
        elapsed = std::min(elapsed + Time::DeltaTime(), duration);
        GroupOf(Object()).alpha =
            from + way * Clamp01(Interpolation::Interpol(fade.animationCurve, elapsed, 0, 1, duration));
        co_yield NextStep{};
    }
    Initialize(visible);
}

// The fade stops with the object, and would be found half done when that comes back.
void CanvasGroupViewAnimator::OnDisable() {
    if (m_FadingTo && !IsDestroyed() && !Object().IsActiveInHierarchy()) Initialize(*m_FadingTo);
}

void CanvasGroupViewAnimator::SetDrawn(bool drawn) {
    if (Canvas* canvas = Object().GetComponent<Canvas>()) canvas->SetEnabled(drawn);
}

void CanvasGroupViewAnimator::SetTouchable(bool touchable) {
    bool& blocks = GroupOf(Object()).blocksRaycasts;
    if (touchable) {
        blocks |= std::exchange(m_HasUnblocked, false);
    } else {
        m_HasUnblocked |= std::exchange(blocks, false);
    }
}

}  // namespace framework
