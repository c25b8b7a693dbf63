#pragma once

#include "engine/graphics/Screen.h"
#include "engine/tasks/Task.h"

namespace hub {

struct OrientationSettings;

// How a screen of the hub wants to be held, and what kind of device this is. A desktop's window never turns: it notes
// the wish. Wishes are granted one after the other, and a failure is only logged.
namespace ScreenOrientationUtility {

enum class DeviceType { Phone, Tablet };

struct ScreenOrientationSettings {
    bool autorotateToLandscapeLeft = false;
    bool autorotateToLandscapeRight = false;
    bool autorotateToPortrait = false;
    bool autorotateToPortraitUpsideDown = false;
    engine::ScreenOrientation orientation = engine::ScreenOrientation::AutoRotation;
};

engine::Task<> ForcePortrait();
engine::Task<> ForceLandscape();
engine::Task<> AllowAny();
// As the hub's product settings have it.
engine::Task<> RestoreProductOrientation();
engine::Task<> SetLaunchpadOrientation();
engine::Task<> SetScreenOrientationSettings(ScreenOrientationSettings settings);

// Both upright, or both on their side.
bool ScreenOrientationMatch(engine::ScreenOrientation a, engine::ScreenOrientation b);
bool IsPortraitOrientation(engine::ScreenOrientation orientation);
bool IsLandscapeOrientation(engine::ScreenOrientation orientation);
// The side that an open wish comes to. If none is allowed, that is an ArgumentError.
engine::ScreenOrientation FirstAvailableNonAmbiguousOrientation(const ScreenOrientationSettings& settings);

float DeviceDiagonalSizeInInches();
DeviceType GetDeviceType();
inline bool IsTablet() {
    return GetDeviceType() == DeviceType::Tablet;
}
inline bool IsPhone() {
    return GetDeviceType() == DeviceType::Phone;
}

}  // namespace ScreenOrientationUtility
}  // namespace hub
