#include "framework/kit/FocusRing.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Focus.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Slider.h"
#include "engine/canvas/TextField.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"

namespace framework::kit {

using namespace engine;

namespace {

constexpr PictureStyle kRing{"Kit/FocusRing", 30};
constexpr PictureStyle kRoundRing{"Kit/FocusRound"};
constexpr float kMargin = 9;

bool IsLockedIn(const SceneObject& object) {
    const auto* const group = object.GetComponent<FocusGroup>();
    return (group && !group->IsOpen()) || (object.Parent() && IsLockedIn(*object.Parent()));
}

bool IsFirst(const Control* control) {
    return control->Object().GetComponent<FirstFocus>();
}

bool IsRound(const Control& control) {
    const Picture* const plate = control.Object().GetComponent<Picture>();
    return plate && plate->GetTexture() && plate->GetTexture()->Name().starts_with("Round");
}

bool AreSideArrowsTaken() {
    return std::ranges::any_of(ControlsInReach(), [](const Control* control) {
        return control->Object().GetComponent<HasSideArrows>() != nullptr;
    });
}

// By a tenth of its range, or by one where it takes only whole numbers.
void Nudge(Slider& slider, float direction) {
    const float before = slider.Value();
    slider.SetValue(before + direction * (slider.Max() - slider.Min()) / 10);
    if (slider.Value() == before) slider.SetValue(before + direction);
}

}  // namespace

ui::Node FocusRing::Layer() {
    return ui::Layer("FocusRing", depth::kSpinner).With<FocusRing>();
}

std::vector<Control*> FocusRing::Stops() {
    std::vector<Control*> stops = ControlsInReach();
    std::erase_if(stops, [](Control* control) {
        const bool isPressable = dynamic_cast<Pressable*>(control) && !control->IsSurface();
        const bool isStop = isPressable || dynamic_cast<Slider*>(control) || dynamic_cast<TextField*>(control);
        return !isStop || IsLockedIn(control->Object());
    });
    return stops;
}

void FocusRing::Begin() {
    const std::vector<Control*> stops = Stops();
    if (stops.empty()) return;
    const auto first = std::ranges::find_if(stops, IsFirst);
    MoveTo(first == stops.end() ? stops.front() : *first);
    m_WaitsForFirst = first == stops.end();
}

void FocusRing::MoveTo(Control* target) {
    m_Target = target;
    m_IsInUse = target != nullptr;
    m_WaitsForFirst = false;
    if (!target) return m_Earlier.clear();
    ScrollView::Reveal(target->GetRect());
    SetSlices(IsRound(*target) ? kRoundRing : kRing);
    if (auto* const field = dynamic_cast<TextField*>(target)) field->Focus();
}

void FocusRing::LateUpdate() {
    if (!Input::Fingers().empty()) return MoveTo(nullptr);
    if (TextField* const field = TextField::Focused()) {
        if (m_IsInUse && field != Target()) NoteTarget();
        m_Target = field;
        m_IsEditing = true;
        return;
    }
    // The Return that has ended the editing was the field's.
    const bool hasJustEdited = std::exchange(m_IsEditing, false);
    if (Input::Typing().empty() && !m_IsInUse) return;
    if (Scenes::FindComponent<FocusRing>() != this) return;

    if (m_IsInUse) KeepInReach();
    for (const TypingEvent& event : Input::Typing()) {
        const auto* const stroke = std::get_if<KeyStroke>(&event);
        if (stroke && (stroke->key == Key::Tab || !hasJustEdited)) Take(*stroke);
    }
}

// Input hides the keys that a field has had in this frame. Only its Tab is meant for the ring.
void FocusRing::Take(const KeyStroke& stroke) {
    if (stroke.key == Key::Tab) return Step(stroke.shift ? -1 : 1);
    if (!Input::KeyTyped(stroke.key)) return;
    if (auto* const slider = dynamic_cast<Slider*>(Target())) {
        if (stroke.key == Key::Left || stroke.key == Key::Right)
            return Nudge(*slider, stroke.key == Key::Left ? -1 : 1);
    }
    if ((stroke.key == Key::Left || stroke.key == Key::Right) && AreSideArrowsTaken()) return;
    if (stroke.key == Key::Left || stroke.key == Key::Up) return Step(-1);
    if (stroke.key == Key::Right || stroke.key == Key::Down) return Step(1);
    auto* const pressable = dynamic_cast<Pressable*>(Target());
    const bool presses = (stroke.key == Key::Return || stroke.key == Key::Space) && Input::KeyDown(stroke.key);
    if (pressable && presses) pressable->Activate();
}

void FocusRing::Step(int direction) {
    const std::vector<Control*> stops = Stops();
    if (stops.empty()) {
        m_Target = nullptr;
    } else if (const auto now = std::ranges::find(stops, Target()); now != stops.end()) {
        MoveTo(stops.begin()[(now - stops.begin() + direction + std::ssize(stops)) % std::ssize(stops)]);
    } else {
        Begin();
    }
}

void FocusRing::KeepInReach() {
    const std::vector<Control*> stops = Stops();
    const auto isInReach = [&](const Ref<Control>& control) { return std::ranges::count(stops, control.Get()) > 0; };
    if (isInReach(m_Target)) {
        if (m_WaitsForFirst && std::ranges::any_of(stops, IsFirst)) Begin();
        return;
    }
    if (const auto back = std::find_if(m_Earlier.rbegin(), m_Earlier.rend(), isInReach); back != m_Earlier.rend()) {
        MoveTo(back->Get());
        m_Earlier.erase(back.base() - 1, m_Earlier.end());
    } else {
        NoteTarget();
        Step(1);
    }
}

void FocusRing::NoteTarget() {
    if (m_Target && !m_WaitsForFirst) m_Earlier.push_back(m_Target);
}

void FocusRing::Draw(const CanvasPen&) {
    if (!m_Target || dynamic_cast<TextField*>(Target())) return;
    CanvasPen pen = m_Target->GetRect().Pen();
    const float margin = Round(kMargin * pen.pixelsPerUnit);
    pen.box = pen.box.Grown(margin);
    if (pen.clip) pen.clip = pen.clip->Grown(margin);
    Picture::Draw(pen);
}

}  // namespace framework::kit
