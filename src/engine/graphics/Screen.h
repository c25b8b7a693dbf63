#pragma once

#include <optional>

#include "engine/core/Geometry.h"

namespace engine {

enum class ScreenOrientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, AutoRotation };

// The size of the picture that the player sees, in device pixels.
// The display keeps it in step with the window; without a window it is 1024 x 768 at 96 dpi
// until somebody, usually a test, says otherwise.
class Screen {
public:
    static int Width();
    static int Height();
    static Vector2 Size();
    static float Dpi();
    // The part that no notch or bar of the device covers, y up: on a desktop, all of it.
    static Rect SafeArea();
    // The last one that was asked for; before that, the one that fits the screen's shape.
    static ScreenOrientation Orientation();

    // Only the display and the input need these two: all others draw and point on the screen, wherever it lies.
    static Vector2 WindowSize();
    // In whole pixels, y down. The whole window, unless an aspect is kept.
    static Rect PlaceInWindow();

    // Of the window.
    static void SetSize(int width, int height);
    // Makes the screen the largest part of that shape (width over height) in the middle of the window; none undoes it.
    static void KeepAspect(std::optional<float> aspect);
    static void SetDpi(float dpi);
    // None: all of the screen.
    static void SetSafeArea(std::optional<Rect> area);
    // Only notes the wish: a window is never turned or narrowed for it.
    static void RequestOrientation(ScreenOrientation orientation);
};

}  // namespace engine
