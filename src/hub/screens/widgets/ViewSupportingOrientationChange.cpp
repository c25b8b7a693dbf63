/*
 * Notices a turned screen by comparing the view's size at the end of each frame, and then its
 * shape.
 */
#include "hub/screens/widgets/ViewSupportingOrientationChange.h"

#include "engine/canvas/CanvasRect.h"

namespace hub {

using namespace engine;

Routine ViewSupportingOrientationChange::SetVisibleAnimation(bool visible) {
    // Before the animation starts, so the view appears in its new arrangement.
    if (visible) ChangeOrientation();
    return View::SetVisibleAnimation(visible);
}

void ViewSupportingOrientationChange::LateUpdate() {
    const Vector2 size = CanvasRect::Of(Object()).Size();
    if (std::exchange(m_Size, size) != size) OnRectTransformDimensionsChange();
}

void ViewSupportingOrientationChange::OnRectTransformDimensionsChange() {
    const bool isUpright = CanvasRect::Of(Object()).GetShape() == Shape::Upright;
    const ScreenOrientation now = isUpright ? ScreenOrientation::Portrait : ScreenOrientation::LandscapeLeft;
    // The stored value begins as LandscapeLeft, so a first landscape size calls nothing, but an
    // upright one does.
    if (std::exchange(orientation, now) != now) ChangeOrientation();
}

}  // namespace hub
