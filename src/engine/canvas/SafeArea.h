#pragma once

#include <optional>
#include <utility>

#include "engine/canvas/CanvasRect.h"
#include "engine/core/Event.h"
#include "engine/graphics/Screen.h"

namespace engine {

// Keeps its object's anchors on the part of the screen that no notch covers. Its parent should fill the screen.
class SafeArea : public Component {
public:
    // After its object has got other anchors.
    Event<> onChanged;

protected:
    void OnEnable() override { Update(); }
    void Update() override {
        const Vector2 perPixel{DivideOr(1, Screen::Size().x, 0), DivideOr(1, Screen::Size().y, 0)};
        const Rect area = Screen::SafeArea();
        const Rect shares = Rect::At(Scale(area.Position(), perPixel), Scale(area.Size(), perPixel));
        if (std::exchange(m_Shares, shares) == shares) return;
        CanvasRect::Of(Object()).SetAnchors(shares.Position(), shares.Position() + shares.Size());
        onChanged();
    }

private:
    // Of the screen.
    std::optional<Rect> m_Shares;
};

}  // namespace engine
