#pragma once

#include "engine/core/Geometry.h"

namespace engine {
class Camera;
}

namespace gui {

// A plane of reference units that can be zoomed and moved: `m_ZoomPos` shows in the middle of the screen.
// Left alone it is the standard screen of a 4:3 window. The `_LL` forms put that point at any device pixel. For scenes
// that can be zoomed; none of ours can.
struct RealSpace {
    engine::Vector2 AdaptRealToScreen(engine::Vector2 real) const;
    engine::Rect AdaptRealToScreen(const engine::Rect& real) const;
    engine::Vector2 AdaptRealToScreen_LL(engine::Vector2 real, engine::Vector2 screenCenter) const;
    engine::Rect AdaptRealToScreen_LL(const engine::Rect& real, engine::Vector2 screenCenter) const;

    engine::Vector2 AdaptScreenToReal(engine::Vector2 device) const;
    engine::Rect AdaptScreenToReal(const engine::Rect& device) const;
    engine::Vector2 AdaptScreenToReal_LL(engine::Vector2 device, engine::Vector2 screenCenter) const;
    engine::Rect AdaptScreenToReal_LL(const engine::Rect& device, engine::Vector2 screenCenter) const;

    // To the standard screen.
    engine::Vector2 AdaptRealToStd(engine::Vector2 real) const;
    engine::Rect AdaptRealToStd(const engine::Rect& real) const;

    // The whole screen in device pixels, and the part of the plane that it shows.
    static engine::Rect GetScreenDevice();
    engine::Rect GetScreenReal() const;

    // To the world of the main camera.
    engine::Vector3 V2RealToV3Cam(engine::Vector2 real) const;

    engine::Vector2 m_ZoomFactor{1, 1};
    engine::Vector2 m_ZoomPos{512, 384};
};

// To a camera's world, from reference units and from device pixels.
// The short forms take the main camera, and throw MissingObjectError when there is none.
engine::Vector2 V2ToV3_LL(engine::Vector2 reference, const engine::Camera& camera);
engine::Vector2 V2ToV3(engine::Vector2 reference);
engine::Vector3 V2ScreenToV3Cam_LL(engine::Vector2 device, const engine::Camera& camera);
engine::Vector3 V2ScreenToV3Cam(engine::Vector2 device);

}  // namespace gui
