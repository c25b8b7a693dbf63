#pragma once

#include <string_view>

#include "engine/core/Geometry.h"

namespace gui {

// How the standard screen is laid over a window of another shape.
enum class ScreenFit { Stretch, KeepRatio };

// Converts between reference units, in which the game is laid out, and device pixels.
// The standard screen is 1024 units wide and as high as `ScreenManager` says; 768 until it has spoken.
// Both spaces have their origin at the top left, with y growing downward.
class GUIUtility {
public:
    // The screen that the art was designed for.
    static constexpr engine::Vector2 RefScreen{1024, 768};

    // The size of the standard screen in use.
    static engine::Vector2 IpadScreen();
    static void SetIpadScreen(engine::Vector2 size);

    // The window's size in pixels. Never zero: a minimised window keeps its last size.
    static engine::Vector2 DeviceSize();
    // The part of the window that shows the standard screen.
    static engine::Rect GetVisibleScreen(ScreenFit fit = ScreenFit::Stretch);

    // Device pixels for each reference unit.
    static float AdaptScreenWidthFactor();
    static float AdaptScreenHeightFactor();
    static engine::Vector2 GetZoomScreen();
    // How much narrower the design screen is than the window: 1 at 4:3, 0.75 at 16:9.
    static float GetScreenRefRatio();

    // Reference units to device pixels.
    static engine::Vector2 AdaptToScreen(engine::Vector2 point, ScreenFit fit = ScreenFit::Stretch);
    static engine::Rect AdaptToScreenRect(const engine::Rect& rect, ScreenFit fit = ScreenFit::Stretch);
    // The same rectangle of a 1024 x 768 layout on the standard screen of a wider window: it shrinks towards the top
    // left, or towards the middle of the top.
    enum class Anchor { TopLeft, TopCenter };
    static engine::Rect ResizeRectToKeepRatio(const engine::Rect& rect, Anchor anchor);
    // For layouts made for 1024 x 768 that must stay whole on a wider window: they shrink towards the top left.
    static engine::Rect AdaptToScreenRectKeepRatio(const engine::Rect& rect);
    // A blend of the two above by `positionFactor`, scaled about its centre by `scaleFactor / positionFactor`.
    static engine::Rect AdaptToScreenRectInBetween(const engine::Rect& rect, float positionFactor, float scaleFactor);

    // Device pixels to reference units.
    static engine::Vector2 AdaptScreenToIpad(engine::Vector2 point, ScreenFit fit = ScreenFit::Stretch);
    static engine::Rect AdaptScreenToIpadR(const engine::Rect& rect, ScreenFit fit = ScreenFit::Stretch);

    // Turns a device point with y up, as pointers report it, into one with y down, and back.
    static engine::Vector2 FlipY(engine::Vector2 point);
    // Turns a device rectangle with y up into one with y down, half again as tall: a roomier tap zone.
    static engine::Rect ExpandRectAtBottom(const engine::Rect& rect);
    // The largest rectangle of the given aspect ratio, centred in an area of `size`.
    static engine::Rect CenterToScreenKeepRatio(engine::Vector2 size, float ratioToKeep);

    // The size of a text in the current skin's label style, in device pixels.
    static engine::Vector2 MeasureString(std::string_view text);
    // Draws a label centred across the window with its top at the device height `y`; answers its size.
    static engine::Vector2 DrawTextXCentered(float y, std::string_view text);
};

}  // namespace gui
