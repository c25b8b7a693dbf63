#pragma once

#include <cmath>

#include "engine/graphics/Screen.h"

// How large the screen is to the eye. For layouts that go by it; ours don't.
namespace gui::HardwareUtility {

// Its diagonal in inches, at these dots per inch.
inline float ComputeScreenSize(float xdpi, float ydpi) {
    return std::hypot(engine::Screen::Size().x / xdpi, engine::Screen::Size().y / ydpi);
}

// The size of a phone. A screen that doesn't tell its density counts as large.
inline bool isSmallScreenAndroid() {
    constexpr float kSmallestTablet = 6;
    const float dpi = engine::Screen::Dpi();
    return dpi > 0 && ComputeScreenSize(dpi, dpi) < kSmallestTablet;
}

inline bool isSmallMobileDevice() {
    return isSmallScreenAndroid();
}

}  // namespace gui::HardwareUtility
