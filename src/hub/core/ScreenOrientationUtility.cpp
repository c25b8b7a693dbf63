#include "hub/core/ScreenOrientationUtility.h"

#include "engine/core/Errors.h"
#include "engine/core/Guarded.h"
#include "engine/core/StaticReset.h"
#include "engine/tasks/Combine.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilyProductSettings.h"

namespace hub::ScreenOrientationUtility {
namespace {

using namespace engine;
using enum ScreenOrientation;

TaskLock changeOrientationSemaphore;
const StaticReset reset{[] { changeOrientationSemaphore = {}; }};

const TovariFamilyProductSettings& Product() {
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    if (!manager || !manager->Settings) throw MissingObjectError("No product of the family hub is running");
    return *manager->Settings;
}

Task<> Turn(ScreenOrientationSettings settings) {
    constexpr float kMostSeconds = 2;
    const ScreenOrientation target = FirstAvailableNonAmbiguousOrientation(settings);
    if (ScreenOrientationMatch(Screen::Orientation(), target)) co_return;
    Screen::RequestOrientation(target);
    co_await WithTimeout(WaitUntil([target] { return Screen::Orientation() == target; }), kMostSeconds);
}

}  // namespace

Task<> ForcePortrait() {
    return SetScreenOrientationSettings(
        {.autorotateToPortrait = true, .autorotateToPortraitUpsideDown = true, .orientation = Portrait});
}

Task<> ForceLandscape() {
    return SetScreenOrientationSettings(
        {.autorotateToLandscapeLeft = true, .autorotateToLandscapeRight = true, .orientation = LandscapeLeft});
}

Task<> AllowAny() {
    return SetScreenOrientationSettings({true, true, true, true, Screen::Orientation()});
}

Task<> RestoreProductOrientation() {
    const OrientationSettings& wanted = Product().orientationSettings;
    return SetScreenOrientationSettings({.autorotateToLandscapeLeft = wanted.autorotateToLandscapeLeftAllowed,
                                         .autorotateToLandscapeRight = wanted.autorotateToLandscapeRightAllowed,
                                         .autorotateToPortrait = wanted.autorotateToPortraitAllowed,
                                         .autorotateToPortraitUpsideDown = wanted.autorotateToPortraitUpsideDownAllowed,
                                         .orientation = wanted.screenOrientation});
}

Task<> SetLaunchpadOrientation() {
    return Product().launchpadOrientation == Portrait ? ForcePortrait() : ForceLandscape();
}

Task<> SetScreenOrientationSettings(ScreenOrientationSettings settings) {
    const Subscription turn = co_await changeOrientationSemaphore.Acquire();
    try {
        co_await Turn(settings);
    } catch (const Error&) {
        LogCurrentError("turning the screen");
    }
}

bool ScreenOrientationMatch(ScreenOrientation a, ScreenOrientation b) {
    return (IsPortraitOrientation(a) && IsPortraitOrientation(b)) ||
           (IsLandscapeOrientation(a) && IsLandscapeOrientation(b));
}

bool IsPortraitOrientation(ScreenOrientation orientation) {
    return orientation == Portrait || orientation == PortraitUpsideDown;
}

bool IsLandscapeOrientation(ScreenOrientation orientation) {
    return orientation == LandscapeLeft || orientation == LandscapeRight;
}

ScreenOrientation FirstAvailableNonAmbiguousOrientation(const ScreenOrientationSettings& settings) {
    if (settings.orientation != LandscapeLeft && settings.orientation != AutoRotation) return settings.orientation;
    if (settings.autorotateToLandscapeLeft) return LandscapeLeft;
    if (settings.autorotateToLandscapeRight) return LandscapeRight;
    if (settings.orientation == AutoRotation) {
        if (settings.autorotateToPortrait) return Portrait;
        if (settings.autorotateToPortraitUpsideDown) return PortraitUpsideDown;
    }
    throw ArgumentError("No screen rotation available.");
}

float DeviceDiagonalSizeInInches() {
    const Vector2 inches = Screen::Size() / Screen::Dpi();
    return std::hypot(inches.x, inches.y);
}

DeviceType GetDeviceType() {
    constexpr float kLargestPhoneInInches = 6.5f;
    const auto [shorter, longer] = std::minmax({Screen::Width(), Screen::Height()});
    if (shorter == 0) return Product().launchpadOrientation == Portrait ? DeviceType::Phone : DeviceType::Tablet;
    return DeviceDiagonalSizeInInches() > kLargestPhoneInInches && longer / shorter < 2 ? DeviceType::Tablet
                                                                                        : DeviceType::Phone;
}

}  // namespace hub::ScreenOrientationUtility
