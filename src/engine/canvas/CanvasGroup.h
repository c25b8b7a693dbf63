#pragma once

#include "engine/canvas/CanvasPen.h"
#include "engine/canvas/Widget.h"

namespace engine {

// Fades its object and all below it, and switches their controls. Left alone it changes nothing.
class CanvasGroup : public Widget {
public:
    void AdjustPen(CanvasPen& pen) const override {
        pen.alpha *= Clamp01(alpha);
        pen.touchable = pen.touchable && blocksRaycasts;
    }

    float alpha = 1;
    bool interactable = true;
    // Without it the pointer goes through. Being faded out is not enough for that.
    bool blocksRaycasts = true;
};

// Hides what sticks out of its object's rectangle, from the eye and from the pointer. The cut is always upright.
class Clip : public Widget {
public:
    void AdjustPen(CanvasPen& pen) const override { pen.ClipTo(pen.Bounds()); }
};

}  // namespace engine
