/*
 * Maps points and rectangles between a zoomable plane, device pixels, the standard screen and a
 * camera's world. The overloads without a centre pass the middle of the window to the `_LL` forms,
 * which do the arithmetic, and rectangles go through the point versions corner by corner. World
 * positions are reached by way of device pixels. Zoom and window size are read on each call, so a
 * stored result goes stale when either changes.
 */
#include "gui/screen/RealSpace.h"

#include "engine/core/Errors.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"
#include "gui/screen/GUIUtility.h"

namespace gui {

using namespace engine;

namespace {

Vector2 MiddleOfScreen() {
    return GUIUtility::DeviceSize() / 2;
}

// For a conversion that only moves and stretches.
template <class Convert>
Rect ByItsCorners(const Rect& rect, Convert convert) {
    // Two opposite corners are enough because the sides stay parallel to the axes; a conversion
    // that rotates would need all four.
    return Rect::Between(convert(rect.Position()), convert(rect.Position() + rect.Size()));
}

const Camera& MainCamera() {
    const Camera* camera = Camera::Main();
    if (!camera) throw MissingObjectError("There is no camera");
    return *camera;
}

}  // namespace

Vector2 RealSpace::AdaptRealToScreen(Vector2 real) const {
    return AdaptRealToScreen_LL(real, MiddleOfScreen());
}

Rect RealSpace::AdaptRealToScreen(const Rect& real) const {
    return AdaptRealToScreen_LL(real, MiddleOfScreen());
}

Vector2 RealSpace::AdaptRealToScreen_LL(Vector2 real, Vector2 screenCenter) const {
    // `m_ZoomPos` lands exactly on `screenCenter`. With the default zoom and 2 pixels per unit in
    // a 2048 x 1536 window, (612, 384) becomes (1024 + 100 * 2, 768) = (1224, 768).
    return screenCenter + Scale(real - m_ZoomPos, Scale(m_ZoomFactor, GUIUtility::GetZoomScreen()));
}

Rect RealSpace::AdaptRealToScreen_LL(const Rect& real, Vector2 screenCenter) const {
    return ByItsCorners(real, [&](Vector2 corner) { return AdaptRealToScreen_LL(corner, screenCenter); });
}

Vector2 RealSpace::AdaptScreenToReal(Vector2 device) const {
    return AdaptScreenToReal_LL(device, MiddleOfScreen());
}

Rect RealSpace::AdaptScreenToReal(const Rect& device) const {
    return AdaptScreenToReal_LL(device, MiddleOfScreen());
}

Vector2 RealSpace::AdaptScreenToReal_LL(Vector2 device, Vector2 screenCenter) const {
    const Vector2 zoom = Scale(m_ZoomFactor, GUIUtility::GetZoomScreen());
    const Vector2 offset = device - screenCenter;
    // The exact inverse of `AdaptRealToScreen_LL`, so the two must change together. An axis with
    // zero zoom has no inverse; its fallback offset of 0 gives `m_ZoomPos`.
    return m_ZoomPos + Vector2{DivideOr(offset.x, zoom.x, 0), DivideOr(offset.y, zoom.y, 0)};
}

Rect RealSpace::AdaptScreenToReal_LL(const Rect& device, Vector2 screenCenter) const {
    return ByItsCorners(device, [&](Vector2 corner) { return AdaptScreenToReal_LL(corner, screenCenter); });
}

Vector2 RealSpace::AdaptRealToStd(Vector2 real) const {
    // Pixels play no part here, so only the plane's own zoom applies: at zoom 2 on a 1024 x 768
    // standard screen, x = 612 becomes 100 * 2 + 512 = 712.
    return Scale(real - m_ZoomPos, m_ZoomFactor) + GUIUtility::IpadScreen() / 2;
}

Rect RealSpace::AdaptRealToStd(const Rect& real) const {
    return ByItsCorners(real, [this](Vector2 corner) { return AdaptRealToStd(corner); });
}

Rect RealSpace::GetScreenDevice() {
    return GUIUtility::GetVisibleScreen();
}

Rect RealSpace::GetScreenReal() const {
    return AdaptScreenToReal(GetScreenDevice());
}

Vector3 RealSpace::V2RealToV3Cam(Vector2 real) const {
    return V2ScreenToV3Cam(AdaptRealToScreen(real));
}

Vector2 V2ToV3_LL(Vector2 reference, const Camera& camera) {
    return V2ScreenToV3Cam_LL(GUIUtility::AdaptToScreen(reference), camera).XY();
}

Vector2 V2ToV3(Vector2 reference) {
    return V2ToV3_LL(reference, MainCamera());
}

Vector3 V2ScreenToV3Cam_LL(Vector2 device, const Camera& camera) {
    const Vector2 upwards = GUIUtility::FlipY(device);
    // The depth is the camera's z negated: a camera at z = -10 passes 10.
    return camera.ScreenToWorldPoint({upwards.x, upwards.y, -camera.Object().Position().z});
}

Vector3 V2ScreenToV3Cam(Vector2 device) {
    return V2ScreenToV3Cam_LL(device, MainCamera());
}

}  // namespace gui
