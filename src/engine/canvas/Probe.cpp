#include "engine/canvas/Probe.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Node.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/TextField.h"
#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "engine/graphics/Screen.h"

namespace engine {
namespace {

bool IsVisible(CanvasRect& rect) {
    return rect.IsShown() && rect.Pen().alpha > 0;
}

bool Fits(const SceneObject& object, std::vector<std::string> names) {
    if (object.Name() != names.back()) return false;
    for (const SceneObject* above = &object; above && !names.empty(); above = above->Parent()) {
        if (above->Name() == names.back()) names.pop_back();
    }
    return names.empty();
}

// The object whose controls get a press on this one.
const SceneObject* ReceiverOf(const CanvasRect& rect) {
    const Control* const control = rect.Object().GetComponentInParent<Control>();
    return control ? &control->Object() : nullptr;
}

// Whether a press on `hit` is one on `target`.
bool Reaches(const CanvasRect* hit, const CanvasRect& target) {
    if (!hit) return false;
    const SceneObject* const receiver = ReceiverOf(target);
    if (receiver == &target.Object()) return ReceiverOf(*hit) == receiver;
    return target.Holds(hit) || hit->Holds(&target) || (receiver && ReceiverOf(*hit) == receiver);
}

// The middle, and then a net over all of it, out to its rim.
std::vector<Vector2> PlacesOn(const Rect& area) {
    constexpr float kShares[] = {0.5f, 0.3f, 0.7f, 0.1f, 0.9f, 0.005f, 0.995f};
    std::vector<Vector2> places;
    for (const float y : kShares) {
        for (const float x : kShares) places.push_back(area.Position() + Scale(area.Size(), {x, y}));
    }
    return places;
}

template <class Accept>
std::vector<CanvasRect*> VisibleOnes(Accept accept) {
    std::vector<CanvasRect*> found;
    for (const Canvas* canvas : Canvas::FrontToBack()) {
        if (canvas->GetRect().GetCanvas() != canvas) continue;
        canvas->GetRect().LayOutNow();
        for (CanvasRect* rect : canvas->Object().GetComponentsInChildren<CanvasRect>()) {
            if (accept(rect->Object()) && rect->GetCanvas() == canvas && IsVisible(*rect)) found.push_back(rect);
        }
    }
    return found;
}

}  // namespace

std::vector<CanvasRect*> Probe::Visible() {
    return VisibleOnes([](const SceneObject&) { return true; });
}

std::vector<CanvasRect*> Probe::FindAll(std::string_view path) {
    return VisibleOnes([names = Split(path, '/')](const SceneObject& object) { return Fits(object, names); });
}

CanvasRect& Probe::Find(std::string_view path) {
    const std::vector<CanvasRect*> found = FindAll(path);
    if (found.size() == 1) return *found.front();
    if (found.empty()) throw MissingObjectError(fmt::format("Nothing called {} can be seen", path));
    std::vector<std::string> paths;
    for (const CanvasRect* rect : found) paths.push_back(ui::PathOf(rect->Object()));
    throw MissingObjectError(fmt::format("{} could be any of {}", path, Join(paths, ", ")));
}

std::string Probe::TextOf(std::string_view path) {
    for (const Widget* widget : Find(path).Object().GetComponentsInChildren<Widget>()) {
        if (!widget->IsEnabled() || !IsVisible(widget->GetRect())) continue;
        if (const auto* field = dynamic_cast<const TextField*>(widget)) return field->Text();
        if (const auto* label = dynamic_cast<const Label*>(widget)) return label->Text();
    }
    throw MissingObjectError(fmt::format("{} shows no text", path));
}

Vector2 Probe::Aim(std::string_view path) {
    CanvasRect& target = Find(path);
    ScrollView::Reveal(target);
    const Rect area = target.Pen().Bounds();
    const auto hitAt = [](Vector2 place) { return Canvas::HitTest(FlipY(place)); };

    // A backdrop is meant to lie under things, and a row may have a button of its own in its middle.
    const CanvasRect* const onTop = hitAt(area.Center());
    const Control* const control = target.Object().GetComponent<Control>();
    const bool mayMoveAside = control && (control->IsSurface() || target.Holds(onTop));
    for (const Vector2 place : mayMoveAside ? PlacesOn(area) : std::vector{area.Center()}) {
        if (Reaches(hitAt(place), target)) return place + Screen::PlaceInWindow().Position();
    }
    throw MissingObjectError(onTop ? fmt::format("{} lies under {}", path, ui::PathOf(onTop->Object()))
                                   : fmt::format("{} is out of a finger's reach", path));
}

}  // namespace engine
