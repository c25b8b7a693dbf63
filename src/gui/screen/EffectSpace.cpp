/*
 * Converts points by way of fractions of the screen, moving the origin to the middle and turning y
 * over. The two directions undo each other while window and standard size stay the same.
 */
#include "gui/screen/EffectSpace.h"

#include "gui/screen/GUIUtility.h"

namespace gui {

using namespace engine;

namespace {

Vector2 VisibleSize() {
    const Vector2 device = GUIUtility::DeviceSize();
    return {kEffectSpaceHeight * device.x / device.y, kEffectSpaceHeight};
}

}  // namespace

Vector3 ParticuleV2ToV3(Vector2 point) {
    const Vector2 standard = GUIUtility::IpadScreen();
    const Vector2 visible = VisibleSize();
    // In a 4:3 window the space is 15.2 wide, so the point (0,0) lands at (-7.6, 5.7).
    return {(point.x / standard.x - 0.5f) * visible.x, (0.5f - point.y / standard.y) * visible.y, 0};
}

Vector2 ParticuleV3ToV2(Vector3 point) {
    const Vector2 visible = VisibleSize();
    return Scale({0.5f + point.x / visible.x, 0.5f - point.y / visible.y}, GUIUtility::IpadScreen());
}

}  // namespace gui
