/*
 * Holds two helpers for screens with a notch: one logs the screen, canvas and safe area sizes, the
 * other recomputes a rectangle's top and bottom insets at each change of the safe area.
 */
#include "hub/screens/widgets/SafeAreaAids.h"

#include "engine/core/Log.h"
#include "engine/core/Logger.h"
#include "hub/screens/widgets/RectTransformExtensions.h"

namespace hub {

using namespace engine;

void UISafeArea::OnEnable() {
    const Rect area = Screen::SafeArea();
    SceneObject* root = &Object();
    while (root->Parent()) root = root->Parent();
    const Vector2 canvas = CanvasRect::Of(*root).Size();
    // From screen pixels to whole canvas units: an origin of 128 on a screen of 2048 with a canvas
    // of 1024 gives 64.
    const auto offset = [](float origin, float screen, float units) {
        return std::floor(DivideOr(origin, screen, 0) * units);
    };
    const auto size = [](Vector2 value) { return fmt::format("{} x {}", value.x, value.y); };
    Log::Info(fmt::format("safeArea: (x:{}, y:{}, width:{}, height:{})", area.x, area.y, area.width, area.height));
    Log::Info("currentResolution: " + size(Screen::Size()));
    Log::Info("canvasResolution: " + size(canvas));
    Log::Info(fmt::format("safeAreaOffset: ({}, {})", offset(area.x, Screen::Size().x, canvas.x),
                          offset(area.y, Screen::Size().y, canvas.y)));
}

void SafeAreaAnchorAdjustment::OnEnable() {
    // Applied at once, so the rectangle doesn't have to wait for the first change.
    UpdateSafeArea();
    m_Changes = safeArea->onChanged.Subscribe([this] { UpdateSafeArea(); });
}

void SafeAreaAnchorAdjustment::UpdateSafeArea() {
    const float height = rectTransform->Height();
    const float aboveAnchor = (1 - rectTransform->AnchorMax().y) * height;
    const float belowAnchor = rectTransform->AnchorMin().y * height;
    // What already lies beyond the anchor is taken off the padding: of 80 with 50 above the
    // anchor, 30 remain. With a padding of 40 the result is 0, never a negative inset that would
    // push the edge outwards.
    RectTransformExtensions::SetTop(*rectTransform, std::max(0.0f, defaultPadding.top - aboveAnchor));
    RectTransformExtensions::SetBottom(*rectTransform, std::max(0.0f, defaultPadding.bottom - belowAnchor));
}

}  // namespace hub
