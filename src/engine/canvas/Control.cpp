/*
 * Decides whether a control may answer the pointer, and whether a finger still counts as being on
 * it. The groups above are kept from one call to the next, but their switches are read anew each
 * time.
 */
#include "engine/canvas/Control.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/scene/SceneObject.h"

namespace engine {

bool Control::IsInteractable() const {
    const SceneObject* top = &Object();
    while (top->Parent()) top = top->Parent();
    // The top differs after a move to another tree, and the revision stands for changes within
    // one.
    if (m_GroupsTop.Get() != top || m_GroupsRevision != top->Revision()) {
        m_GroupsTop = top;
        m_GroupsRevision = top->Revision();
        m_Groups.clear();
        for (const SceneObject* object = &Object(); object; object = object->Parent()) {
            const CanvasGroup* const group = object->GetComponent<CanvasGroup>();
            if (group && group->IsEnabled()) m_Groups.push_back(group);
        }
    }
    return m_Interactable && std::ranges::all_of(m_Groups, &CanvasGroup::interactable);
}

bool Control::IsUnder(const PointerData& pointer) const {
    if (GetRect().Holds(Canvas::HitTest(pointer.position))) return true;
    // A button that sinks, shrinks or slides away from under a still finger is pressed all the same.
    const CanvasPen pen = GetRect().Pen();
    // If the pen still covers the finger, the failed hit test stands.
    return pen.touchable && !pen.Covers(FlipY(pointer.position)) &&
           Distance(pointer.position, pointer.pressPosition) < PointerHold::kDragThreshold * pen.pixelsPerUnit;
}

}  // namespace engine
