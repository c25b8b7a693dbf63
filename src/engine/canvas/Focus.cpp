/*
 * Gathers the controls that keys may reach. The canvases are walked from back to front and each
 * tree from parent to child, and the list is emptied whenever something met later covers the whole
 * canvas area or a canvas shields those behind it. What is left at the end lies in front of the
 * last such cover.
 */
#include "engine/canvas/Focus.h"

#include <ranges>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Control.h"

namespace engine {
namespace {

bool CoversAll(const CanvasPen& pen, const Rect& area) {
    // One pixel inwards, so that a rounded edge still counts as covering.
    constexpr Vector2 kPixel{1, 1};
    return pen.Covers(area.Position() + kPixel) && pen.Covers(area.Position() + area.Size() - kPixel);
}

void Collect(SceneObject& object, std::vector<Control*>& controls) {
    CanvasRect* const rect = object.GetComponent<CanvasRect>();
    if (!rect || !object.IsActiveSelf() || rect->GetPlacement().absent) return;
    for (Widget* widget : object.GetComponents<Widget>()) {
        if (!widget->IsRunning() || !widget->StopsPointer()) continue;
        Control* const control = dynamic_cast<Control*>(widget);
        // This runs in every frame of typing, and most pictures are too small to be worth a pen.
        const Rect area = rect->CanvasArea();
        if (!control && rect->Width() * rect->PixelsPerUnit() < area.width - 1) continue;
        const CanvasPen pen = rect->Pen();
        // Leaves out the children too.
        if (!pen.touchable) return;
        // Clearing comes before adding, so a backdrop that is itself a control stays in reach.
        if (CoversAll(pen, area) && (!control || control->StopsKeys())) controls.clear();
        if (control && control->IsInteractable()) controls.push_back(control);
    }
    for (SceneObject* child : object.Children()) {
        // A nested canvas is left to the loop over the canvases.
        if (!child->GetComponent<Canvas>()) Collect(*child, controls);
    }
}

}  // namespace

std::vector<Control*> ControlsInReach() {
    std::vector<Control*> controls;
    const std::vector<Canvas*> canvases = Canvas::FrontToBack();
    for (const Canvas* canvas : canvases | std::views::reverse) {
        if (canvas->ShieldsCanvases()) controls.clear();
        Collect(canvas->Object(), controls);
    }
    return controls;
}

bool IsDialogInFront() {
    // Judged by the nearest canvas of each control in reach, so a dialog without such a control
    // does not count.
    return std::ranges::any_of(ControlsInReach(), [](const Control* control) {
        return control->Object().GetComponentInParent<Canvas>()->Depth() == depth::kDialog;
    });
}

}  // namespace engine
