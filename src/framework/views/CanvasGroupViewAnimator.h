#pragma once

#include <optional>

#include "engine/core/Interpolation.h"
#include "framework/views/IView.h"

namespace framework {

// Fades its view in and out, from wherever it stands; the view's sequence doesn't wait for that.
// Once it has faded out the pointer goes through it, and a Canvas on its object is switched off.
class CanvasGroupViewAnimator final : public ViewHandler, public IViewInitializer {
public:
    // The duration is that of a whole fade, in seconds.
    explicit CanvasGroupViewAnimator(float duration = 0.4f, engine::Easing animationCurve = engine::Easing::Linear)
        : m_Duration(duration), m_AnimationCurve(animationCurve) {}

    void Initialize(bool visible) override;
    engine::Routine SetVisibleAnimation(bool visible) override;
    engine::Routine FadeCanvasAnimation(bool visible);

private:
    void OnDisable() override;

    void SetPresent(bool present);

    float m_Duration;
    engine::Easing m_AnimationCurve;
    // Where a running fade is heading.
    std::optional<bool> m_FadingTo;
    // Only if the group stopped the pointer before: one that lets it through must go on doing so.
    bool m_HasUnblocked = false;
};

}  // namespace framework
