#pragma once

#include <optional>

#include "engine/core/Interpolation.h"
#include "framework/views/IView.h"

namespace framework {

// Fades its view in and out, from wherever it stands; the view's sequence doesn't wait for that.
// The pointer goes through it as soon as it begins to fade out. At the end a Canvas on its object is switched off.
class CanvasGroupViewAnimator final : public ViewHandler, public IViewInitializer {
public:
    // The duration is that of a whole fade, in seconds.
    explicit CanvasGroupViewAnimator(float duration = 0.4f, engine::Easing animationCurve = engine::Easing::Linear)
        : m_In{duration, animationCurve}, m_Out(m_In) {}

    // Left alone it goes as it comes.
    void SetFadeOut(float duration, engine::Easing animationCurve) { m_Out = {duration, animationCurve}; }

    void Initialize(bool visible) override;
    engine::Routine SetVisibleAnimation(bool visible) override;
    engine::Routine FadeCanvasAnimation(bool visible);

private:
    struct Fade {
        float duration;
        engine::Easing animationCurve;
    };

    void OnDisable() override;

    void SetDrawn(bool drawn);
    void SetTouchable(bool touchable);

    Fade m_In;
    Fade m_Out;
    // Where a running fade is heading.
    std::optional<bool> m_FadingTo;
    // Only if the group stopped the pointer before: one that lets it through must go on doing so.
    bool m_HasUnblocked = false;
};

}  // namespace framework
