#include "engine/canvas/Control.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/scene/SceneObject.h"

namespace engine {

bool Control::IsInteractable() const {
    for (const SceneObject* object = &Object(); object; object = object->Parent()) {
        const CanvasGroup* group = object->GetComponent<CanvasGroup>();
        if (group && group->IsEnabled() && !group->interactable) return false;
    }
    return m_Interactable;
}

bool Control::IsUnder(const PointerData& pointer) const {
    if (GetRect().Holds(Canvas::HitTest(pointer.position))) return true;
    // A button that sinks, shrinks or slides away from under a still finger is pressed all the same.
    const CanvasPen pen = GetRect().Pen();
    return pen.touchable && !pen.Covers(FlipY(pointer.position)) &&
           Distance(pointer.position, pointer.pressPosition) < PointerHold::kDragThreshold * pen.pixelsPerUnit;
}

}  // namespace engine
