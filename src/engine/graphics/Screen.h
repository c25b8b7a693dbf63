#pragma once

#include "engine/core/Geometry.h"

namespace engine {

// The size of the picture that the player sees, in device pixels.
// The display keeps it in step with the window; without a window it is 1024 x 768 at 96 dpi
// until somebody, usually a test, says otherwise.
class Screen {
public:
    static int Width();
    static int Height();
    static Vector2 Size();
    static float Dpi();

    static void SetSize(int width, int height);
    static void SetDpi(float dpi);
};

}  // namespace engine
