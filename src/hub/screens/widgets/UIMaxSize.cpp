/*
 * Caps a widget after each layout, axis by axis, either through its own length or through padding
 * around its children.
 */
#include "hub/screens/widgets/UIMaxSize.h"

#include "engine/canvas/CanvasRect.h"

namespace hub {

using namespace engine;

void UIMaxSize::OnLaidOut() {
    if (useMaxWidth) Limit(Axis::Horizontal, maxWidth);
    if (useMaxHeight) Limit(Axis::Vertical, maxHeight);
}

void UIMaxSize::Limit(Axis axis, float most) const {
    CanvasRect& rect = GetRect();
    const bool standsAlone = rect.GetPlacement().anchor.has_value();
    const float room = rect.Parent() ? Along(axis, rect.Parent()->Size()) : most;
    const float excess = Along(axis, rect.Size()) - most;
    // A width of 905 with a limit of 800 is 105 too much, so each side gets 53, rounded up. Within
    // the limit it is 0, which also takes back earlier padding.
    const float padding = standsAlone || excess <= 0 ? 0 : std::ceil(excess / 2);
    rect.Place(
        [&](Placement& placement) {
            // Never more than the parent has; without a parent the limit alone counts.
            if (standsAlone) placement.Along(axis).length = std::min(room, most);
            Insets& around = placement.layout.padding;
            (axis == Axis::Horizontal ? around.left : around.top) = padding;
            (axis == Axis::Horizontal ? around.right : around.bottom) = padding;
        },
        rect.GetShape());
}

}  // namespace hub
