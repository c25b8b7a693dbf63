#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/graphics/Screen.h"

namespace engine {

// Keeps its object's anchors on the part of the screen that no notch covers. Its parent should fill the screen.
class SafeArea : public Component {
protected:
    void OnEnable() override { Update(); }
    void Update() override {
        const Vector2 perPixel{DivideOr(1, Screen::Size().x, 0), DivideOr(1, Screen::Size().y, 0)};
        const Rect area = Screen::SafeArea();
        CanvasRect::Of(Object()).SetAnchors(Scale(area.Position(), perPixel),
                                            Scale(area.Position() + area.Size(), perPixel));
    }
};

}  // namespace engine
