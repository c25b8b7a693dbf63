/*
 * Converts between the units screens are laid out in and device pixels. Most conversions take the
 * visible area for the chosen fit, then scale by its size over the standard size, so a change of
 * either shows in the next call. The two sizes are the only state, and results should not be kept
 * across a resize.
 */
#include "gui/screen/GUIUtility.h"

#include "engine/core/StaticReset.h"
#include "engine/graphics/Screen.h"
#include "engine/imgui/GUI.h"
#include "gui/math/GeometryUtility.h"

namespace gui {

using namespace engine;

namespace {

Vector2 standardSize = GUIUtility::RefScreen;
Vector2 lastGoodDeviceSize = GUIUtility::RefScreen;

const StaticReset reset{[] { standardSize = lastGoodDeviceSize = GUIUtility::RefScreen; }};

// Multiplies before it divides, so that whole numbers stay whole wherever they can.
Vector2 Rescale(Vector2 value, Vector2 from, Vector2 to) {
    return {value.x * to.x / from.x, value.y * to.y / from.y};
}

}  // namespace

Vector2 GUIUtility::IpadScreen() {
    return standardSize;
}

void GUIUtility::SetIpadScreen(Vector2 size) {
    standardSize = size;
}

Vector2 GUIUtility::DeviceSize() {
    const Vector2 size = Screen::Size();
    // An empty screen leaves the last usable size in force, which keeps zeros out of the divisions
    // that rely on it. Until there is a usable one, RefScreen serves.
    if (size.x > 0 && size.y > 0) lastGoodDeviceSize = size;
    return lastGoodDeviceSize;
}

Rect GUIUtility::GetVisibleScreen(ScreenFit fit) {
    return fit == ScreenFit::Stretch ? Rect::At({}, DeviceSize())
                                     : CenterToScreenKeepRatio(DeviceSize(), standardSize.x / standardSize.y);
}

float GUIUtility::AdaptScreenWidthFactor() {
    return GetZoomScreen().x;
}

float GUIUtility::AdaptScreenHeightFactor() {
    return GetZoomScreen().y;
}

Vector2 GUIUtility::GetZoomScreen() {
    return Rescale({1, 1}, standardSize, DeviceSize());
}

float GUIUtility::GetScreenRefRatio() {
    const Vector2 device = DeviceSize();
    // Is 1 when the window has the shape of RefScreen, and below 1 when it is wider. It ignores
    // the standard size.
    return (RefScreen.x * device.y) / (RefScreen.y * device.x);
}

Vector2 GUIUtility::AdaptToScreen(Vector2 point, ScreenFit fit) {
    return AdaptToScreenRect(Rect::At(point, {}), fit).Position();
}

Rect GUIUtility::AdaptToScreenRect(const Rect& rect, ScreenFit fit) {
    const Rect visible = GetVisibleScreen(fit);
    // With a standard of 1000 by 500, a 2000 by 1500 window and the ratio kept, the visible area
    // is 2000 by 1000 and starts at y 250. Point (100,100) then lands at (200,450).
    return Rect::At(visible.Position() + Rescale(rect.Position(), standardSize, visible.Size()),
                    Rescale(rect.Size(), standardSize, visible.Size()));
}

Rect GUIUtility::ResizeRectToKeepRatio(const Rect& rect, Anchor anchor) {
    const float ratio = GetScreenRefRatio();
    // Gives back half of the width lost by scaling, so that the middle column of RefScreen stays
    // where it is.
    const float shift = anchor == Anchor::TopCenter ? (1 - ratio) * RefScreen.x / 2 : 0;
    return Rect::At(rect.Position() * ratio + Vector2{shift, 0}, rect.Size() * ratio);
}

Rect GUIUtility::AdaptToScreenRectKeepRatio(const Rect& rect) {
    return AdaptToScreenRect(ResizeRectToKeepRatio(rect, Anchor::TopLeft));
}

Rect GUIUtility::AdaptToScreenRectInBetween(const Rect& rect, float positionFactor, float scaleFactor) {
    const Rect stretched = AdaptToScreenRect(rect);
    const Rect kept = AdaptToScreenRectKeepRatio(rect);
    const Rect blend = Rect::At(Lerp(stretched.Position(), kept.Position(), positionFactor),
                                Lerp(stretched.Size(), kept.Size(), positionFactor));
    // positionFactor is a divisor here as well as the weight of the blend, so it has to be above
    // zero. Equal factors leave the size of the blend alone.
    return GeometryUtility::ZoomRect(blend, scaleFactor / positionFactor);
}

Vector2 GUIUtility::AdaptScreenToIpad(Vector2 point, ScreenFit fit) {
    return AdaptScreenToIpadR(Rect::At(point, {}), fit).Position();
}

Rect GUIUtility::AdaptScreenToIpadR(const Rect& rect, ScreenFit fit) {
    const Rect visible = GetVisibleScreen(fit);
    // Undoes AdaptToScreenRect, so the offset of the visible area has to come off before the
    // scaling.
    return Rect::At(Rescale(rect.Position() - visible.Position(), visible.Size(), standardSize),
                    Rescale(rect.Size(), visible.Size(), standardSize));
}

Vector2 GUIUtility::FlipY(Vector2 point) {
    return {point.x, DeviceSize().y - point.y};
}

Rect GUIUtility::ExpandRectAtBottom(const Rect& rect) {
    const float height = rect.height * 1.5f;
    // Takes rect.y as the gap below the result: on a screen 1000 high, y 100 and height 200 give a
    // top of 600 and a height of 300, ending at 900.
    return {rect.x, DeviceSize().y - rect.y - height, rect.width, height};
}

Rect GUIUtility::CenterToScreenKeepRatio(Vector2 size, float ratioToKeep) {
    // A wider area is limited by its height, any other by its width, so the result never sticks
    // out.
    const bool isWider = size.x / size.y > ratioToKeep;
    return Rect::Around(size / 2,
                        isWider ? Vector2{ratioToKeep * size.y, size.y} : Vector2{size.x, size.x / ratioToKeep});
}

Vector2 GUIUtility::MeasureString(std::string_view text) {
    return GUI::Skin().label.CalcSize(text);
}

Vector2 GUIUtility::DrawTextXCentered(float y, std::string_view text) {
    constexpr Vector2 kRoomToSpare{20, 10};
    const Vector2 size = MeasureString(text);
    // The spare room enlarges only the label's box; centring and the returned size go by the bare
    // text.
    GUI::Label(Rect::At({std::floor(DeviceSize().x / 2) - size.x / 2, y}, size + kRoomToSpare), text);
    return size;
}

}  // namespace gui
