#include "framework/kit/FocusRing.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Focus.h"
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

std::vector<Control*> Stops() {
    std::vector<Control*> stops = ControlsInReach();
    std::erase_if(stops, [](Control* control) {
        const bool isPressable = dynamic_cast<Pressable*>(control) && !control->IsSurface();
        return !isPressable && !dynamic_cast<TextField*>(control);
    });
    return stops;
}

bool IsRound(const Control& control) {
    const Picture* const plate = control.Object().GetComponent<Picture>();
    return plate && plate->GetTexture() && plate->GetTexture()->Name().starts_with("Round");
}

}  // namespace

ui::Node FocusRing::Layer() {
    return ui::Layer("FocusRing", depth::kSpinner).With<FocusRing>();
}

void FocusRing::MoveTo(Control* target) {
    m_Target = target;
    m_IsInUse = target != nullptr;
    if (!target) return;
    SetSlices(IsRound(*target) ? kRoundRing : kRing);
    if (auto* const field = dynamic_cast<TextField*>(target)) field->Focus();
}

void FocusRing::LateUpdate() {
    if (!Input::Fingers().empty()) return MoveTo(nullptr);
    if (TextField* const field = TextField::Focused()) {
        m_Target = field;
        return;
    }
    if (Input::Typing().empty() && !m_IsInUse) return;
    if (Scenes::FindComponent<FocusRing>() != this) return;

    if (m_IsInUse && std::ranges::count(Stops(), Target()) == 0) Step(1);
    for (const TypingEvent& event : Input::Typing()) {
        if (const auto* stroke = std::get_if<KeyStroke>(&event)) Take(*stroke);
    }
}

// Input hides the keys that a field has had in this frame. Only its Tab is meant for the ring.
void FocusRing::Take(const KeyStroke& stroke) {
    if (stroke.key == Key::Tab) return Step(stroke.shift ? -1 : 1);
    if (!Input::KeyTyped(stroke.key)) return;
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
        const auto first =
            std::ranges::find_if(stops, [](Control* stop) { return stop->Object().GetComponent<FirstFocus>(); });
        MoveTo(first == stops.end() ? stops.front() : *first);
    }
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
