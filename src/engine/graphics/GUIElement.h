#pragma once

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace engine {

// A picture or a text that a scene places on the screen instead of in the world.
// Its object's x and y are fractions of the screen, y up; z only orders the drawing.
class GUIElement : public Component {
public:
    // In device pixels.
    virtual Rect GetScreenRect() const = 0;
    // Whether the point lies in that rectangle, edges included, and has z = 0.
    virtual bool HitTest(Vector3 point) const;
};

}  // namespace engine
