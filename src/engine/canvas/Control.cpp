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
    // A button that sinks or shrinks away from under a still finger is pressed all the same.
    const bool isStill =
        Distance(pointer.position, pointer.pressPosition) < PointerHold::kDragThreshold * GetRect().PixelsPerUnit();
    const CanvasRect* rect = Canvas::HitTest(pointer.position);
    if (isStill && GetRect().Pen().touchable && (!rect || rect->GetCanvas() == GetRect().GetCanvas())) return true;
    while (rect && rect != &GetRect()) rect = rect->Parent();
    return rect != nullptr;
}

}  // namespace engine
