#pragma once

#include <array>
#include <functional>
#include <optional>
#include <vector>

#include "engine/canvas/CanvasPen.h"
#include "engine/canvas/Placement.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class Canvas;
class IDrawEffect;
class Widget;

// The rectangle of an object on a canvas, in canvas units with y up. It has a placement for each shape of the screen.
// Every question lays the canvas out first if something has changed, so no answer is stale.
// The object's own scale and angle act about the pivot, and never touch the layout.
class CanvasRect final : public Component {
public:
    using WithoutFrameHooks = CanvasRect;

    // The object's, which gets one if it has none.
    static CanvasRect& Of(SceneObject& object);

    CanvasRect* Parent() const;
    // Whether that is this one, or lies anywhere below it.
    bool Holds(const CanvasRect* other) const;
    // The outermost one, or none while it stands on none.
    Canvas* GetCanvas() const;
    Shape GetShape() const;
    float PixelsPerUnit() const;
    // What its canvas fills, in the screen's pixels, y down. Without one: the screen.
    Rect CanvasArea() const;
    // For the present shape.
    const Placement& GetPlacement() const { return m_Placements[static_cast<std::size_t>(GetShape())]; }

    Vector2 Size();
    float Width() { return Size().x; }
    float Height() { return Size().y; }
    Vector2 Offset() const { return GetPlacement().offset; }
    // Its corners in fractions of the parent, and how far they lie from those.
    Vector2 AnchorMin() const;
    Vector2 AnchorMax() const;
    Vector2 OffsetMin() const;
    Vector2 OffsetMax() const;
    // In an ancestor's units, from that one's bottom left corner. Scales and angles are left out.
    Rect RectIn(CanvasRect& ancestor);
    // Of the pivot, in a space 10 high round the middle of the canvas.
    Vector2 WorldPosition();
    // From the pointer's pixels to units from its own bottom left corner.
    Vector2 ToLocal(Vector2 pointer);
    CanvasPen Pen();
    // Active, present in this shape, and on no canvas that is switched off. It may still be faded out or clipped.
    bool IsShown() const;

    // Changes the placements of both shapes, or of one.
    void Place(const std::function<void(Placement&)>& change, std::optional<Shape> only = {});
    // Costs no layout, so anything may slide.
    void SetOffset(Vector2 offset, std::optional<Shape> only = {});
    void SetSize(Length width, Length height);
    void SetWidth(Length width);
    void SetHeight(Length height);
    void SetAspect(float widthOverHeight);
    // Each keeps what the other has set.
    void SetAnchors(Vector2 min, Vector2 max);
    void SetOffsets(Vector2 min, Vector2 max);
    // Moves all its children, as the face of a pressed button does.
    void SetChildShift(Vector2 shift) { m_ChildShift = shift; }
    void InvalidateLayout();
    void LayOutNow();

private:
    friend class Canvas;
    friend class LayoutPass;

    CanvasRect& Root() const;
    // Reads the object's children and components anew, if they have changed.
    void Collect();
    const Placement& Placed() const { return m_Placements[static_cast<std::size_t>(m_Shape)]; }
    CanvasPen PenBelow(const CanvasPen& outer, Vector2 childShift) const;
    CanvasPen LaidOutPen() const;

    std::array<Placement, 2> m_Placements;
    Vector2 m_ChildShift;

    // What the object held at this revision: only what is switched on.
    std::optional<unsigned> m_Collected;
    std::vector<CanvasRect*> m_Children;
    std::vector<Widget*> m_Widgets;
    std::vector<IDrawEffect*> m_Effects;
    Canvas* m_Canvas = nullptr;

    // What the last layout found. The place is from the canvas's top left corner, y down, without any offset.
    Shape m_Shape = Shape::Wide;
    std::array<Wish, 2> m_Wishes;
    std::optional<float> m_WidthForAspect;
    Vector2 m_Corner;
    Vector2 m_Size;

    // Only the outermost rectangle uses these.
    bool m_IsStale = true;
    bool m_IsInLayout = false;
    Vector2 m_LaidOutSize;
};

}  // namespace engine
