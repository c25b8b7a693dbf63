#pragma once

#include "engine/core/Geometry.h"
#include "engine/graphics/Image.h"

namespace engine {

// A moving picture, such as an animation or a film. One thread at a time may use it, and it need not be the game's.
class IFrameSource {
public:
    virtual ~IFrameSource() = default;

    // Its shape; it can be drawn at any size.
    virtual Vector2 Size() const = 0;
    // In seconds.
    virtual float Length() const = 0;
    virtual float FramesPerSecond() const = 0;
    // What shows at that moment, with premultiplied alpha. It fills the image, and what sticks out is cut off.
    // An empty one when it can't be had. It throws nothing.
    virtual Image Draw(float seconds, int width, int height) = 0;
};

}  // namespace engine
