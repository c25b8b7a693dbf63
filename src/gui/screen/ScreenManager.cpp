/*
 * Matches the window's width-to-height ratio against a short table and passes the resulting
 * standard screen size on to `GUIUtility`. The ratio in use is shared static state: `Use` sets it,
 * and `ScreenStandard` derives the size from it. Each tick chooses again, so a resized window is
 * picked up without a separate notification.
 */
#include "gui/screen/ScreenManager.h"

#include <array>
#include <cmath>

#include "engine/core/StaticReset.h"
#include "gui/screen/GUIUtility.h"

namespace gui {

using namespace engine;

namespace {

using Ratio = ScreenManager::Ratio;

struct KnownScreen {
    Ratio ratio;
    float height;
};

constexpr float kWidth = GUIUtility::RefScreen.x;
constexpr float kRatioTolerance = 0.01f;
constexpr std::array<KnownScreen, 3> kKnownScreens{{{Ratio::W4H3, 768}, {Ratio::W16H9, 576}, {Ratio::W16H10, 640}}};

Ratio ratioInUse = Ratio::Unknown;

const StaticReset reset{[] {
    ratioInUse = Ratio::Unknown;
    ScreenManager::forceIpadScreen = false;
}};

void Use(Ratio ratio) {
    ratioInUse = ratio;
    // `ratioInUse` must be set first, because `ScreenStandard` reads it.
    GUIUtility::SetIpadScreen(ScreenManager::ScreenStandard().Size());
}

}  // namespace

Ratio ScreenManager::DetectScreenRatio() {
    const Vector2 device = GUIUtility::DeviceSize();
    for (const KnownScreen& known : kKnownScreens) {
        // Ratios are compared, not sizes: 1366 x 768 gives 1.7786 against 1024 / 576 = 1.7778,
        // which counts as 16:9. The table's ratios lie further apart than twice the tolerance, so
        // at most one entry can match.
        if (std::abs(kWidth / known.height - device.x / device.y) <= kRatioTolerance) return known.ratio;
    }
    return Ratio::Unknown;
}

Rect ScreenManager::ScreenStandard() {
    for (const KnownScreen& known : kKnownScreens) {
        if (known.ratio == ratioInUse) return {0, 0, kWidth, known.height};
    }
    const Vector2 device = GUIUtility::DeviceSize();
    // A 2000 x 1000 window matches no entry and gets 1024 / 2000 * 1000 = 512 units of height.
    return {0, 0, kWidth, kWidth / device.x * device.y};
}

Vector2 ScreenManager::ScreenStandardToIpadRatio() {
    const Rect standard = ScreenStandard();
    return {standard.width / GUIUtility::RefScreen.x, standard.height / GUIUtility::RefScreen.y};
}

void ScreenManager::DetectResolution() {
    Use(DetectScreenRatio());
}

void ScreenManager::ForceIpadStandard() {
    Use(Ratio::W4H3);
}

void ScreenManager::Initialize() {
    DetectResolution();
}

void ScreenManager::Tick() {
    Use(forceIpadScreen ? Ratio::W4H3 : DetectScreenRatio());
}

}  // namespace gui
