/*
 * Adapts the launchpad to the orientation in the product's settings, not to how the screen is
 * turned at the moment. One component pads a row by the width that the safe area leaves out, and
 * the other switches between two objects.
 */
#include "hub/screens/widgets/LaunchpadLayout.h"

#include <cmath>

#include "engine/canvas/CanvasRect.h"
#include "engine/core/Log.h"
#include "engine/graphics/Screen.h"
#include "hub/core/ScreenOrientationUtility.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"

namespace hub {

using namespace engine;

TovariFamilyManager* LaunchpadLandscapeLayoutGroupSafeArea::Manager() const {
    return TovariFamilyManager::Instance();
}

void LaunchpadLandscapeLayoutGroupSafeArea::OnEnable() {
    if (!Manager()) return Log::Info("TFam manager missing");
    if (!ScreenOrientationUtility::IsLandscapeOrientation(Manager()->Settings->launchpadOrientation)) return;
    // Half of the missing width goes to each side, which keeps the row centred: a screen of 2400
    // with a safe area of 2200 gives 100 left and right.
    const float margin = std::nearbyint((Screen::Size().x - Screen::SafeArea().width) * 0.5f);
    CanvasRect::Of(Object()).Place([margin](Placement& placement) {
        placement.layout.padding.left = margin;
        placement.layout.padding.right = margin;
    });
}

void OrientationVisibilitySelector::Start() {
    const auto orientation = TovariFamilyManager::Instance()->Settings->launchpadOrientation;
    const bool isLandscape = ScreenOrientationUtility::IsLandscapeOrientation(orientation);
    landscape->SetActive(isLandscape);
    portrait->SetActive(!isLandscape);
}

}  // namespace hub
