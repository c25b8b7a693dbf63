#include "engine/canvas/ScrollView.h"

#include "engine/canvas/CanvasRect.h"
#include "engine/core/Errors.h"
#include "engine/core/Time.h"

namespace engine {
namespace {

constexpr Axis kAxes[] = {Axis::Horizontal, Axis::Vertical};

constexpr float kWheelStep = 72;
constexpr float kLongestStretch = 120;
// The rates, a second, at which a glide slows, an overshoot returns, and the finger's earlier speed is forgotten.
constexpr float kFriction = 2.5f;
constexpr float kSpring = 16;
constexpr float kForgetting = 30;
// A finger that has rested this long throws nothing.
constexpr float kRestSeconds = 0.045f;
constexpr float kStillSpeed = 10;
constexpr float kGlidingSpeed = 150;
// Less than this is not worth scrolling, or springing back.
constexpr float kHair = 0.5f;
constexpr float kShortestThumb = 24;

// The further it is pulled, the less it gives.
float Stretched(float pull) {
    return pull * kLongestStretch / (std::abs(pull) + 2 * kLongestStretch);
}

float Unstretched(float stretch) {
    return 2 * stretch * kLongestStretch / std::max(kLongestStretch - std::abs(stretch), 1.0f);
}

CanvasRect* FirstChildOf(const SceneObject& object) {
    const std::vector<SceneObject*> children = object.Children();
    return children.empty() ? nullptr : &CanvasRect::Of(*children.front());
}

}  // namespace

ScrollView::ScrollView(Axis axis) : horizontal(axis == Axis::Horizontal), vertical(axis == Axis::Vertical) {
    MarkAsSurface();
}

void ScrollView::Reveal(CanvasRect& target) {
    for (CanvasRect* above = target.Parent(); above; above = above->Parent()) {
        ScrollView* const view = above->Object().GetComponent<ScrollView>();
        if (view && view->Content().Holds(&target) && (view->horizontal || view->vertical)) {
            view->ScrollIntoView(target);
        }
    }
}

CanvasRect& ScrollView::Viewport() const {
    SceneObject* const viewport = Object().FindChild("Viewport");
    return viewport ? CanvasRect::Of(*viewport) : throw MissingObjectError(Object().Name() + " has no Viewport");
}

CanvasRect& ScrollView::Content() const {
    CanvasRect* const content = FirstChildOf(Viewport().Object());
    return content ? *content : throw MissingObjectError(Object().Name() + " has nothing to scroll");
}

Vector2 ScrollView::NormalizedPosition() const {
    const Rect limits = Limits();
    const Vector2 left = Vector2{limits.XMax(), limits.YMax()} - Content().Offset();
    return {DivideOr(left.x, limits.width, 0), DivideOr(left.y, limits.height, 1)};
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
    const Rect limits = Limits();
    StopAt(Vector2{limits.XMax(), limits.YMax()} - Scale(position, limits.Size()));
}

void ScrollView::ScrollIntoView(CanvasRect& inside) {
    const Rect place = inside.RectIn(Viewport());
    const Vector2 room = Viewport().Size() - place.Size();
    // Of what is larger than the viewport, the middle.
    const auto moved = [](float at, float spare) { return (spare < 0 ? spare / 2 : Clamp(at, 0, spare)) - at; };
    StopAt(Content().Offset() + Vector2{moved(place.x, room.x), moved(place.y, room.y)});
}

// Content that has become shorter must not leave the view empty, not even for the time of a spring.
void ScrollView::OnLaidOut() {
    if (std::exchange(m_LaidOutLimits, Limits()) != m_LaidOutLimits && !m_Grip) {
        Content().SetOffset(Limited(Content().Offset()));
    }
}

bool ScrollView::TakesDrag(Axis axis) const {
    return Allows(axis) && (edges == ScrollEdges::Endless || Along(axis, Range()) > 0);
}

void ScrollView::OnDragBegin(const PointerData& pointer) {
    const Vector2 offset = Content().Offset();
    const Vector2 over = offset - Limited(offset);
    m_Grip = Grip{.finger = GetRect().ToLocal(pointer.position - pointer.delta),
                  .pulledTo = Limited(offset) + Vector2{Unstretched(over.x), Unstretched(over.y)},
                  .shownAt = offset};
}

void ScrollView::OnDragMove(const PointerData& pointer) {
    if (!m_Grip) return;
    const Vector2 finger = GetRect().ToLocal(pointer.position);
    Vector2 step = finger - std::exchange(m_Grip->finger, finger);
    for (const Axis axis : kAxes) {
        if (!TakesDrag(axis)) Along(axis, step) = 0;
    }
    // Somebody else may have moved the content under the finger.
    m_Grip->pulledTo += step + Content().Offset() - m_Grip->shownAt;
    const Vector2 inside = Limited(m_Grip->pulledTo);
    if (edges != ScrollEdges::Elastic) m_Grip->pulledTo = inside;
    const Vector2 over = m_Grip->pulledTo - inside;
    m_Grip->shownAt = inside + Vector2{Stretched(over.x), Stretched(over.y)};
    Content().SetOffset(m_Grip->shownAt);

    const float seconds = Time::DeltaTime();
    m_Grip->restingSeconds = step == Vector2{} ? m_Grip->restingSeconds + seconds : 0;
    m_Velocity = Lerp(step * DivideOr(1, seconds, 0), m_Velocity, std::exp(-kForgetting * seconds));
    if (m_Grip->restingSeconds >= kRestSeconds) m_Velocity = {};
}

void ScrollView::OnDragEnd(const PointerData&) {
    m_Grip.reset();
}

bool ScrollView::IsGliding() const {
    return m_Velocity.Magnitude() > kGlidingSpeed;
}

bool ScrollView::OnWheel(float notches) {
    const bool upAndDown = TakesDrag(Axis::Vertical);
    if (!upAndDown && !TakesDrag(Axis::Horizontal)) return false;
    StopAt(Content().Offset() + (upAndDown ? Vector2{0, -notches} : Vector2{notches, 0}) * kWheelStep);
    return true;
}

void ScrollView::Update() {
    GetRect().LayOutNow();
    if (!m_Grip) Glide(Time::DeltaTime());
    if (std::exchange(m_ToldOffset, Content().Offset()) != m_ToldOffset) onValueChanged(NormalizedPosition());
}

Rect ScrollView::Limits() const {
    CanvasRect& viewport = Viewport();
    Vector2 range = Content().Size() - viewport.Size();
    for (const Axis axis : kAxes) {
        const bool scrolls = Allows(axis) || viewport.GetPlacement().Along(axis).scrolls;
        if (!scrolls || Along(axis, range) < kHair) Along(axis, range) = 0;
    }
    return Rect::At({-range.x, 0}, range);
}

void ScrollView::Glide(float seconds) {
    Vector2 offset = Content().Offset() + m_Velocity * seconds;
    const Vector2 inside = Limited(offset);
    for (const Axis axis : kAxes) {
        float& speed = Along(axis, m_Velocity);
        const float over = Along(axis, offset - inside);
        speed *= std::exp(-(over == 0 ? kFriction : 3 * kSpring) * seconds);
        if (std::abs(speed) < kStillSpeed || (over != 0 && edges == ScrollEdges::Firm)) speed = 0;
        const bool springs = edges == ScrollEdges::Elastic && std::abs(over) > kHair;
        Along(axis, offset) = Along(axis, inside) + (springs ? over * std::exp(-kSpring * seconds) : 0);
    }
    Content().SetOffset(offset);
}

Vector2 ScrollView::Limited(Vector2 offset) const {
    if (edges == ScrollEdges::Endless) return offset;
    const Rect limits = Limits();
    return {Clamp(offset.x, limits.x, limits.XMax()), Clamp(offset.y, limits.y, limits.YMax())};
}

void ScrollView::StopAt(Vector2 offset) {
    m_Velocity = {};
    Content().SetOffset(Limited(offset));
}

void Scrollbar::AdjustPen(CanvasPen& pen) const {
    if (m_IsNeeded) return;
    pen.alpha = 0;
    pen.touchable = false;
}

void Scrollbar::OnPointerDown(const PointerData& pointer) {
    if (!Thumb()) return;
    const Rect thumb = Thumb()->RectIn(GetRect());
    const float fromMiddle = Along(m_Axis, GetRect().ToLocal(pointer.position) - thumb.Center());
    m_Grip = std::abs(fromMiddle) <= Along(m_Axis, thumb.Size()) / 2 ? fromMiddle : 0;
    OnPointerHeld(pointer);
}

void Scrollbar::OnPointerHeld(const PointerData& pointer) {
    ScrollView* const view = Object().GetComponentInParent<ScrollView>();
    if (!view || !Thumb()) return;
    const float thumb = Along(m_Axis, Thumb()->Size());
    const float travelled = Along(m_Axis, GetRect().ToLocal(pointer.position)) - m_Grip - thumb / 2;
    float value = Clamp01(DivideOr(travelled, Along(m_Axis, GetRect().Size()) - thumb, 0));
    if (const auto gaps = static_cast<float>(numberOfSteps - 1); gaps > 0) value = Round(value * gaps) / gaps;

    Vector2 position = view->NormalizedPosition();
    Along(m_Axis, position) = value;
    view->SetNormalizedPosition(position);
}

CanvasRect* Scrollbar::Thumb() const {
    return FirstChildOf(Object());
}

void Scrollbar::PlaceThumb() {
    const ScrollView* const view = Object().GetComponentInParent<ScrollView>();
    CanvasRect* const thumb = Thumb();
    m_IsNeeded = view && thumb && Along(m_Axis, view->Range()) > 0;
    if (!m_IsNeeded) return;

    const float track = Along(m_Axis, GetRect().Size());
    const float seen = Along(m_Axis, view->Viewport().Size());
    const float length = Clamp(track * seen / (seen + Along(m_Axis, view->Range())), kShortestThumb, track);
    thumb->Place([&](Placement& placement) { placement.Along(m_Axis).length = length; });
    Vector2 fromMiddle;
    Along(m_Axis, fromMiddle) = (Clamp01(Along(m_Axis, view->NormalizedPosition())) - 0.5f) * (track - length);
    thumb->SetOffset(fromMiddle);
}

}  // namespace engine
