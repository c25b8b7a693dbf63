#pragma once

#include <optional>

#include "engine/core/Geometry.h"

namespace engine {

// Shapes, as width over height.
struct AspectRange {
    float narrowest = 0;
    float widest = 0;
};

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

    // Only the display, the input and the canvases need these: all others draw and point on the screen, wherever it
    // lies.
    static Vector2 WindowSize();
    // In whole pixels, y down. The whole window, unless it is narrowed.
    static Rect PlaceInWindow();
    // The window as seen from the screen, which it surrounds.
    static Rect WindowAround();

    // Of the window.
    static void SetSize(int width, int height);
    // Makes the screen the largest part of the window, in its middle, whose shape lies in that range; none undoes it.
    static void LimitAspect(std::optional<AspectRange> range);
    // The same for a single shape, which goes before the range for as long as it is kept.
    static void KeepAspect(std::optional<float> aspect);
    static void SetDpi(float dpi);
    // None: all of the screen.
    static void SetSafeArea(std::optional<Rect> area);
    // Only notes the wish: a window is never turned or narrowed for it.
    static void RequestOrientation(ScreenOrientation orientation);
};

}  // namespace engine
