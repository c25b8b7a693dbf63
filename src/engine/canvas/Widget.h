#pragma once

#include <vector>

#include "engine/canvas/Placement.h"
#include "engine/scene/Component.h"

namespace engine {

class CanvasRect;
struct CanvasPen;
struct DrawCommand;

// A component that takes part in a canvas: it may want room, draw, and stop the pointer.
// Left alone it does none of these. While it is not enabled, the canvas passes it over.
class Widget : public Component {
public:
    // Its object's, which gets one if it has none. Not yet in the constructor.
    CanvasRect& GetRect() const;

    // The layout asks these two in turn, and then says that all sizes stand. Canvas units.
    virtual Wish WantedWidth() { return {}; }
    virtual Wish WantedHeight(float /*width*/) { return {}; }
    virtual void OnLaidOut() {}

    // For its own object and all below it: to fade, to clip, to switch off.
    virtual void AdjustPen(CanvasPen&) const {}
    // Before the object's children, and only while it can be seen. It must change nothing of the canvas.
    virtual void Draw(const CanvasPen&) {}
    // Whether a press on its rectangle ends here, instead of going on to what lies behind.
    virtual bool StopsPointer() const { return false; }

protected:
    // To be called when the wishes have changed.
    void InvalidateLayout() const;

private:
    friend class CanvasRect;

    mutable Ref<CanvasRect> m_Rect;
};

// For a component that rewrites what the widgets of its object have drawn.
class IDrawEffect {
public:
    virtual ~IDrawEffect() = default;
    virtual void Rewrite(std::vector<DrawCommand>& commands, const CanvasPen& pen) = 0;
};

}  // namespace engine
