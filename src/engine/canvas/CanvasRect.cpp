/*
 * Keeps the place of a rectangle in its tree and turns it into device pixels for drawing and
 * touching. Changes to a placement mark the root as stale, and the next question about a size or a
 * pen makes LayOutNow lay out the whole tree from there. Pens are then built from the root down,
 * each adding its offset, scale, turn and widgets to its parent's. Corners from the layout and
 * pens run down in y, while offsets, pivots and world positions run up.
 */
#include "engine/canvas/CanvasRect.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/LayoutPass.h"
#include "engine/canvas/Widget.h"
#include "engine/core/ScopeExit.h"
#include "engine/graphics/Screen.h"

namespace engine {
namespace {

constexpr float kWorldHeight = 10;
// A widget may answer a layout by changing it. Two that never agree must not hold the frame.
constexpr int kMostLayoutsInARow = 4;
constexpr Vector2 kOne{1, 1};

// Halves go up on both sides of zero: -0.5 becomes 0 and 0.5 becomes 1. With std::round they would
// become -1 and 1, and a width of one pixel would grow to two.
Vector2 Rounded(Vector2 point) {
    return {std::floor(point.x + 0.5f), std::floor(point.y + 0.5f)};
}

Vector2 Downwards(Vector2 upwards) {
    return {upwards.x, -upwards.y};
}

// The pivot counts from the bottom while the box runs down: in a box at y 100 with height 50, a
// pivot of 0 lies at 150.
Vector2 PivotIn(const Rect& box, Vector2 pivot) {
    return box.Position() + Scale(box.Size(), {pivot.x, 1 - pivot.y});
}

// A length that was never set fills the parent as long as there is no anchor, and so counts as a
// share of 1.
Vector2 Shares(const Placement& placement) {
    const auto share = [&](Length length) { return length == Length{} && !placement.anchor ? 1 : length.share; };
    return {share(placement.width.length), share(placement.height.length)};
}

Vector2 Units(const Placement& placement) {
    return {placement.width.length.units, placement.height.length.units};
}

void SetLengths(Placement& placement, Vector2 shares, Vector2 units) {
    placement.width.length = {Length::Kind::Given, shares.x, units.x};
    placement.height.length = {Length::Kind::Given, shares.y, units.y};
}

// Looks only at the object directly above, so an object without a rectangle ends the chain. Unlike
// Parent, it goes on past a canvas that is laid out apart.
CanvasRect* RectAbove(const CanvasRect& rect) {
    const SceneObject* const above = rect.Object().Parent();
    return above ? above->GetComponent<CanvasRect>() : nullptr;
}

// A canvas on the whole window is laid out there, also inside one on the narrowed screen.
bool IsLaidOutApart(const Canvas* canvas, const CanvasRect& parent) {
    const Canvas* const outer = canvas && canvas->Depth() < depth::kFader ? parent.GetCanvas() : nullptr;
    // A dialog at -30 inside a game canvas at -5 is laid out apart; inside a host screen at -20 it
    // is not.
    return outer && outer->Depth() >= depth::kFader;
}

}  // namespace

CanvasRect& CanvasRect::Of(SceneObject& object) {
    CanvasRect* const rect = object.GetComponent<CanvasRect>();
    return rect ? *rect : object.AddComponent<CanvasRect>();
}

CanvasRect* CanvasRect::Parent() const {
    CanvasRect* const parent = RectAbove(*this);
    // Most have no canvas, and this is asked all the time.
    return parent && m_Canvas && IsLaidOutApart(Object().GetComponent<Canvas>(), *parent) ? nullptr : parent;
}

// A rectangle holds itself, and none is held by nobody.
bool CanvasRect::Holds(const CanvasRect* other) const {
    while (other && other != this) other = other->Parent();
    return other != nullptr;
}

CanvasRect& CanvasRect::Root() const {
    CanvasRect* root = const_cast<CanvasRect*>(this);
    while (CanvasRect* above = root->Parent()) root = above;
    return *root;
}

Canvas* CanvasRect::GetCanvas() const {
    return Root().Object().GetComponent<Canvas>();
}

Shape CanvasRect::GetShape() const {
    const Vector2 size = CanvasArea().Size();
    // A square counts as wide.
    return size.x < size.y ? Shape::Upright : Shape::Wide;
}

float CanvasRect::PixelsPerUnit() const {
    const Canvas* const canvas = GetCanvas();
    return canvas ? canvas->ScaleFactor() : 1;
}

Rect CanvasRect::CanvasArea() const {
    const Rect screen = Rect::At({}, Screen::Size());
    // Every question about a placement comes by here, and the way up to the canvas is long.
    if (screen.Size() == Screen::WindowSize()) return screen;
    const Canvas* const canvas = GetCanvas();
    return canvas ? canvas->Area() : screen;
}

Vector2 CanvasRect::Size() {
    LayOutNow();
    return m_Size;
}

Vector2 CanvasRect::AnchorMin() const {
    const Placement& placement = GetPlacement();
    // With a share of 0.5 and anchor and pivot both at 0.5, the minimum is 0.5 - 0.5 * 0.5 = 0.25,
    // and AnchorMax gives 0.75.
    return placement.anchor.value_or(placement.pivot) - Scale(Shares(placement), placement.pivot);
}

Vector2 CanvasRect::AnchorMax() const {
    return AnchorMin() + Shares(GetPlacement());
}

Vector2 CanvasRect::OffsetMin() const {
    // A length of 100 units with its pivot at 0.5 and an offset of 10 reaches from -40 to 60.
    return Offset() - Scale(Units(GetPlacement()), GetPlacement().pivot);
}

Vector2 CanvasRect::OffsetMax() const {
    return OffsetMin() + Units(GetPlacement());
}

// The place in units, measured upwards from the ancestor's lower left corner. Scale, turn and the
// shift of children are left out.
Rect CanvasRect::RectIn(CanvasRect& ancestor) {
    LayOutNow();
    // Turns the corner around: 20 units below the top of an ancestor 100 high, a rectangle 30 high
    // begins 50 above its bottom.
    Vector2 corner{m_Corner.x - ancestor.m_Corner.x, ancestor.m_Corner.y + ancestor.m_Size.y - m_Corner.y - m_Size.y};
    // The corners from the layout hold no offsets, so they are added here. The ancestor's own is
    // left out, as it moves both alike.
    for (const CanvasRect* rect = this; rect && rect != &ancestor; rect = rect->Parent()) corner += rect->Offset();
    return Rect::At(corner, m_Size);
}

// The canvas's height counts as 10 world units, with zero in its centre: a pivot 250 pixels above
// the centre of an area 1000 pixels high is at 2.5.
Vector2 CanvasRect::WorldPosition() {
    const CanvasPen pen = Pen();
    const Vector2 pivot = pen.transform.Apply(PivotIn(pen.box, GetPlacement().pivot));
    const Rect area = CanvasArea();
    return Downwards(pivot - area.Center()) * DivideOr(kWorldHeight, area.height, 0);
}

// Undoes the pen: the pointer is flipped, taken back through the transform and measured in units
// from the lower left corner of the box, with y up.
Vector2 CanvasRect::ToLocal(Vector2 pointer) {
    const CanvasPen pen = Pen();
    return Downwards(pen.transform.Inverse().Apply(FlipY(pointer)) - PivotIn(pen.box, kBottomLeft)) / pen.pixelsPerUnit;
}

CanvasPen CanvasRect::Pen() {
    LayOutNow();
    return LaidOutPen();
}

bool CanvasRect::IsShown() const {
    // Climbs by RectAbove, since a canvas that is laid out apart must still vanish with the object
    // that it hangs on.
    for (const CanvasRect* rect = this; rect; rect = RectAbove(*rect)) {
        const Canvas* const canvas = rect->Object().GetComponent<Canvas>();
        if (rect->GetPlacement().absent || (canvas && !canvas->IsEnabled())) return false;
    }
    return IsRunning() && GetCanvas();
}

// Runs the change once for each shape, or for the given one only.
void CanvasRect::Place(const std::function<void(Placement&)>& change, std::optional<Shape> only) {
    const std::array<Placement, 2> before = m_Placements;
    for (const Shape shape : {Shape::Wide, Shape::Upright}) {
        if (only.value_or(shape) == shape) change(m_Placements[static_cast<std::size_t>(shape)]);
    }
    // Setting the same values again costs no new layout.
    if (m_Placements != before) InvalidateLayout();
}

// Marks nothing as stale: pens read the offset anew each time, so something can slide in every
// frame without a layout.
void CanvasRect::SetOffset(Vector2 offset, std::optional<Shape> only) {
    for (const Shape shape : {Shape::Wide, Shape::Upright}) {
        if (only.value_or(shape) == shape) m_Placements[static_cast<std::size_t>(shape)].offset = offset;
    }
}

void CanvasRect::SetSize(Length width, Length height) {
    SetWidth(width);
    SetHeight(height);
}

void CanvasRect::SetWidth(Length width) {
    Place([=](Placement& placement) { placement.width.length = width; });
}

void CanvasRect::SetHeight(Length height) {
    Place([=](Placement& placement) { placement.height.length = height; });
}

void CanvasRect::SetAspect(float widthOverHeight) {
    Place([=](Placement& placement) { placement.aspect = widthOverHeight; });
}

void CanvasRect::SetAnchors(Vector2 min, Vector2 max) {
    Place([=](Placement& placement) {
        // The anchor is the pivot's point within the stretch: 0.2 to 0.6 with a pivot of 0.5 gives
        // an anchor of 0.4 and a share of 0.4.
        placement.anchor = min + Scale(max - min, placement.pivot);
        SetLengths(placement, max - min, Units(placement));
    });
}

void CanvasRect::SetOffsets(Vector2 min, Vector2 max) {
    Place([=](Placement& placement) {
        // Must come before the anchor is set. Once there is one, a length that was never set would
        // count as a share of 0 instead of 1.
        SetLengths(placement, Shares(placement), max - min);
        placement.anchor = placement.anchor.value_or(placement.pivot);
        // From -40 to 60 with a pivot of 0.5 gives a length of 100 units and an offset of 10.
        placement.offset = min + Scale(max - min, placement.pivot);
    });
}

void CanvasRect::InvalidateLayout() {
    Root().m_IsStale = true;
}

// Brings the whole tree up to date, and lays out again when a layout has caused a change, up to
// the limit of rounds.
void CanvasRect::LayOutNow() {
    CanvasRect& root = Root();
    // A widget that asks for a size during the layout comes back here and gets what is known so
    // far. Only the outermost call goes on, and only it clears the flag.
    if (std::exchange(root.m_IsInLayout, true)) return;
    const ScopeExit done([&root] { root.m_IsInLayout = false; });

    for (int round = 0; round < kMostLayoutsInARow; ++round) {
        const Vector2 size = root.CanvasArea().Size();
        const bool sizeChanged = std::exchange(root.m_LaidOutSize, size) != size;
        // The flag is cleared before the layout runs, so a change made during it sets the flag
        // again and gets another round. A new size or a changed object tree is also a reason to
        // lay out.
        if (!std::exchange(root.m_IsStale, false) && !sizeChanged && root.m_Collected == root.Object().Revision())
            break;
        LayoutPass::Run(root, Rect::At({}, size / root.PixelsPerUnit()));
    }
    // The first layout may have found that this one is laid out apart.
    if (&Root() != &root) return LayOutNow();

    // What is switched off has no place among its siblings, but is asked for its size all the same.
    std::vector<CanvasRect*> leftOut;
    for (CanvasRect* rect = this; rect && rect != &root; rect = rect->Parent()) {
        if (!rect->Object().IsActiveSelf() || rect->GetPlacement().absent) leftOut.insert(leftOut.begin(), rect);
    }
    // They are ordered from the outside in, so that an outer one has its size before those inside
    // it are laid out.
    for (CanvasRect* rect : leftOut) LayoutPass::RunAlone(*rect);
}

void CanvasRect::Collect() {
    // The lists are kept until the object's revision moves on, which spares a search for
    // components at every layout.
    if (std::exchange(m_Collected, Object().Revision()) == Object().Revision()) return;
    m_Children.clear();
    for (const SceneObject* child : Object().Children()) {
        CanvasRect* const rect = child->GetComponent<CanvasRect>();
        if (!rect || !child->IsActiveSelf()) continue;
        // Has to be set before Parent is asked in the next line, which reads it to find out
        // whether the child is laid out apart. Such a child is left out of the list.
        rect->m_Canvas = child->GetComponent<Canvas>();
        if (rect->Parent()) m_Children.push_back(rect);
    }
    m_Widgets.clear();
    m_Effects.clear();
    m_Canvas = Object().GetComponent<Canvas>();
    for (Component* component : Object().GetComponents<Component>()) {
        // A disabled widget thus neither draws, nor changes the pen, nor stops the pointer.
        if (!component->IsEnabled()) continue;
        if (auto* effect = dynamic_cast<IDrawEffect*>(component)) m_Effects.push_back(effect);
        if (auto* widget = dynamic_cast<Widget*>(component)) {
            widget->m_Rect = this;
            m_Widgets.push_back(widget);
        }
    }
}

// Edges and offsets are rounded apart: so neighbours meet, and a picture keeps its size in pixels while it slides.
CanvasPen CanvasRect::PenBelow(const CanvasPen& outer, Vector2 childShift) const {
    CanvasPen pen = outer;
    pen.shift += Rounded(Downwards(Placed().offset + childShift) * pen.pixelsPerUnit);
    // Edges at 10.4 and 20.6 pixels go to 10 and 21, and a neighbour that begins at 20.6 also goes
    // to 21.
    pen.box = Rect::Between(Rounded(m_Corner * pen.pixelsPerUnit), Rounded((m_Corner + m_Size) * pen.pixelsPerUnit))
                  .Moved(pen.shift);

    const Vector2 scale = Object().m_LocalScale.XY();
    if (scale != kOne || Object().m_LocalRotation != 0) {
        // Taken from the box after its shift, so that scaling and turning leave the pivot where it
        // appears on the screen.
        const Vector2 pivot = PivotIn(pen.box, Placed().pivot);
        pen.transform = outer.transform * Transform2D::Rotation(-Object().m_LocalRotation, pivot) *
                        Transform2D::Scaling(scale, pivot);
    }
    // Comes last, because a Clip cuts at the pen's bounds, which need the finished box and
    // transform.
    for (const Widget* widget : m_Widgets) widget->AdjustPen(pen);
    return pen;
}

// Goes up to the root first and then builds each pen from the one above. It starts no layout, so
// Pen calls LayOutNow before it.
CanvasPen CanvasRect::LaidOutPen() const {
    const CanvasRect* const parent = Parent();
    return parent ? PenBelow(parent->LaidOutPen(), parent->m_ChildShift)
                  : PenBelow({.pixelsPerUnit = PixelsPerUnit(), .shift = CanvasArea().Position()}, {});
}

}  // namespace engine
