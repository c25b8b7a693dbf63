#include "engine/graphics/GUIElement.h"

namespace engine {

bool GUIElement::HitTest(Vector3 point) const {
    const Rect rect = GetScreenRect();
    return point.z == 0 && point.x >= rect.x && point.x <= rect.XMax() && point.y >= rect.y && point.y <= rect.YMax();
}

}  // namespace engine
