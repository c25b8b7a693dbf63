/*
 * Finds what lies under the pointer, hands fingers and the wheel to the controls there, and draws
 * each canvas's tree into the frame's commands. Drawing goes through children forwards and hit
 * testing backwards, so what is painted last is hit first; both use the pens from PenBelow and so
 * agree on place and clip. A press that lands becomes a hold in its canvas's m_Holds, which
 * RouteInput follows until it is over.
 */
#include "engine/canvas/Canvas.h"

#include <algorithm>
#include <ranges>

#include "engine/canvas/Focus.h"
#include "engine/canvas/ITextSource.h"
#include "engine/core/StaticReset.h"
#include "engine/graphics/Display.h"
#include "engine/graphics/Screen.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

// Nothing of a list's row sticks out further than this, so rows that are further from sight are not even walked.
constexpr float kReachOfARow = 400;

// Takes the commands from the given index on out of the frame, passes them through the effects one
// after the other, and adds the result again. Each effect gets what the one before has left.
void ApplyEffects(const std::vector<IDrawEffect*>& effects, std::size_t first, const CanvasPen& pen) {
    std::vector<DrawCommand>& frame = Display::CurrentFrame().commands;
    std::vector<DrawCommand> own(frame.begin() + static_cast<std::ptrdiff_t>(first), frame.end());
    // Without this cut the frame would show both the old commands and the rewritten ones.
    frame.resize(first);
    for (IDrawEffect* effect : effects) effect->Rewrite(own, pen);
    for (DrawCommand& command : own) Display::CurrentFrame().Add(std::move(command));
}

// The control on which the first of several quick taps has landed, if it was on one.
std::optional<Ref<const Control>> firstTapped;
const StaticReset reset{[] { firstTapped.reset(); }};

// Once that control has gone or is covered, the other taps were still meant for it, and not for what has taken its
// place: the second tap on a button must not answer the dialog that the first has opened.
bool IsMeantForAnother(const Touch& finger, const Control* target) {
    if (finger.tapCount > 1 && firstTapped && firstTapped->Get() != target) {
        // firstTapped stays as it is when the tap is held back, so a third tap is judged by the
        // same control.
        return std::ranges::count(ControlsInReach(), firstTapped->Get()) == 0;
    }
    // A single tap, or a further one while the first control is still in reach, makes its own
    // target the new first one. A tap on no control leaves none.
    firstTapped.reset();
    if (target) firstTapped = target;
    return false;
}

// Climbs from the rectangle under the pointer through its parents until a control says that it has
// used the wheel, so a list still scrolls when the pointer is on something inside it.
void RouteWheel() {
    CanvasRect* rect = Canvas::HitTest(Input::MousePosition());
    if (!rect) return;
    const float notches = Input::Wheel();
    // Captured as soon as a canvas is hit, even if no control then uses it.
    Input::CaptureWheel();
    for (; rect; rect = rect->Parent()) {
        for (Control* control : rect->Object().GetComponents<Control>()) {
            if (control->IsRunning() && control->IsInteractable() && control->OnWheel(notches)) return;
        }
    }
}

}  // namespace

std::vector<Canvas*> Canvas::FrontToBack() {
    std::vector<Canvas*> canvases = Scenes::FindComponents<Canvas>();
    std::erase_if(canvases, [](const Canvas* canvas) { return !canvas->GetRect().IsShown(); });
    std::ranges::reverse(canvases);
    // The sort must be stable: it keeps the reversed order among canvases of equal depth.
    std::ranges::stable_sort(canvases, {}, &Canvas::m_Depth);
    return canvases;
}

CanvasRect* Canvas::HitTest(Vector2 pointer) {
    const Vector2 point = FlipY(pointer);
    for (const Canvas* canvas : FrontToBack()) {
        CanvasRect& top = canvas->GetRect();
        // What hangs over its edge may lie under a bar.
        CanvasRect* const hit = canvas->Area().Contains(point) ? HitTest(top, top.Pen(), point) : nullptr;
        if (hit) return hit;
        if (canvas->m_ShieldsCanvases) break;
    }
    return nullptr;
}

bool Canvas::Answers(const Touch& finger) {
    const auto answers = [&](const auto& hold) { return hold->HasPressedWith(finger.fingerId); };
    return std::ranges::any_of(Scenes::FindComponents<Canvas>(),
                               [&](const Canvas* canvas) { return std::ranges::any_of(canvas->m_Holds, answers); });
}

// Asks the children before the rectangle itself, since they are painted over it. They are asked
// even when the point is outside their parent, because they may stick out of it. A nested canvas
// is passed over here and has its own turn in FrontToBack.
CanvasRect* Canvas::HitTest(CanvasRect& rect, const CanvasPen& pen, Vector2 point) {
    if (!pen.touchable) return nullptr;
    for (CanvasRect* child : rect.m_Children | std::views::reverse) {
        if (child->m_Canvas || child->Placed().absent) continue;
        if (CanvasRect* hit = HitTest(*child, child->PenBelow(pen, rect.m_ChildShift), point)) return hit;
    }
    // A rectangle without a widget that stops the pointer is never hit itself, so the press goes
    // on to what is behind it.
    return std::ranges::any_of(rect.m_Widgets, &Widget::StopsPointer) && pen.Covers(point) ? &rect : nullptr;
}

Rect Canvas::Area() const {
    return IsOnWindow() ? Screen::WindowAround() : Rect::At({}, Screen::Size());
}

Vector2 Canvas::ReferenceSize() const {
    return GetRect().GetShape() == Shape::Wide ? m_WideReference : m_UprightReference;
}

float Canvas::ScaleFactor() const {
    const Vector2 reference = ReferenceSize();
    const Vector2 size = Area().Size();
    // An area of 2048 by 1152 with a reference of 1024 by 768 gives 2 and 1.5. The smaller one,
    // 1.5, is taken, and the canvas is then 768 units high and about 1365 wide.
    const float scale = std::min(DivideOr(size.x, reference.x, 0), DivideOr(size.y, reference.y, 0));
    // Layout divides by this scale, so an area or a reference without size must not make it 0.
    return scale > 0 ? scale : 1;
}

void Canvas::SetReferenceSize(Vector2 wide, Vector2 upright) {
    m_WideReference = wide;
    m_UprightReference = upright;
    GetRect().InvalidateLayout();
}

void Canvas::SetTextSource(ITextSource* source) {
    const auto refresh = WhileAlive([this] { GetRect().InvalidateLayout(); });
    m_TextSource = source;
    m_TextsChanged = source ? source->TextsChanged().Subscribe(refresh) : Subscription();
    GetRect().InvalidateLayout();
}

// Old holds are followed and cleared before new ones begin, so a finger that has just landed is
// pressed in this call and followed only from the next one on. The wheel comes first because it
// needs no finger.
void Canvas::RouteInput() {
    if (Input::Wheel() != 0) RouteWheel();
    if (Input::Fingers().empty()) return;
    for (Canvas* canvas : Scenes::FindComponents<Canvas>()) {
        // A copy: a handler may switch the canvas off, which ends its holds.
        for (const auto& hold : std::vector(canvas->m_Holds)) hold->Follow();
        std::erase_if(canvas->m_Holds, [](const auto& hold) { return hold->IsOver(); });
    }
    for (const Touch& finger : Input::Fingers()) {
        if (finger.phase == TouchPhase::Began) BeginHold(finger);
    }
}

void Canvas::BeginHold(const Touch& finger) {
    CanvasRect* const hit = HitTest(finger.position);
    // Asked before the return below, because a tap on nothing must also replace the remembered
    // first control.
    const bool isMeantForAnother =
        IsMeantForAnother(finger, hit ? hit->Object().GetComponentInParent<Control>() : nullptr);
    if (!hit) return;
    Input::Capture(finger.fingerId);
    // The finger is captured by now, so a tap that is held back here does not count as free for
    // others either.
    if (isMeantForAnother) return;
    auto& holds = hit->GetCanvas()->m_Holds;
    const auto hold = std::make_shared<PointerHold>(finger, *hit, holds);
    // Listed before it is pressed: the handler may switch the canvas off, and OnDisable can cancel
    // only holds that are in the list. The local pointer keeps this one alive meanwhile.
    holds.push_back(hold);
    hold->Press();
}

void Canvas::Inject(Container& container) {
    // A source that was set by hand before is kept.
    if (m_TextSource) return;
    SetTextSource(container.TryResolve<ITextSource>());
    if (m_TextSource) m_Container = Object().GetScene().GetContainer();
}

void Canvas::OnGUI() {
    CanvasRect& rect = GetRect();
    if (!rect.IsShown()) return;
    GUI::SetDepth(m_Depth);
    std::vector<DrawCommand>& frame = Display::CurrentFrame().commands;
    const std::size_t first = frame.size();
    Draw(rect, rect.Pen());
    // Done after drawing, when effects have finished replacing commands, and only from the first
    // command of this canvas on.
    for (std::size_t i = first; i < frame.size(); ++i) frame[i].isOnWindow = IsOnWindow();
}

void Canvas::OnDisable() {
    // The list is emptied before the first Cancel, so a handler that changes m_Holds does not
    // disturb this loop.
    for (const auto& hold : std::exchange(m_Holds, {})) hold->Cancel();
}

void Canvas::Draw(const CanvasRect& rect, const CanvasPen& pen) {
    // A child's pen starts from this alpha and groups only multiply it, so nothing below could be
    // seen either.
    if (pen.alpha <= 0) return;
    // Outside the clip only its own widgets are skipped. The children are still visited, as they
    // may reach back into sight.
    if (!pen.clip || pen.clip->Overlaps(pen.Bounds())) {
        const std::size_t first = Display::CurrentFrame().commands.size();
        for (Widget* widget : rect.m_Widgets) widget->Draw(pen);
        // Comes before the children are drawn, so the effects change only the commands of this
        // rectangle's own widgets.
        if (!rect.m_Effects.empty()) ApplyEffects(rect.m_Effects, first, pen);
    }
    const bool isList = pen.clip && rect.Placed().arrangement != Arrangement::Stack;
    for (const CanvasRect* child : rect.m_Children) {
        if (child->m_Canvas || child->Placed().absent) continue;
        const CanvasPen below = child->PenBelow(pen, rect.m_ChildShift);
        // At 2 pixels to a unit, a row is walked until it is more than 800 pixels away from the
        // clip.
        if (!isList || pen.clip->Grown(kReachOfARow * pen.pixelsPerUnit).Overlaps(below.Bounds())) Draw(*child, below);
    }
}

}  // namespace engine
