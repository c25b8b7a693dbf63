#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace engine {

// Looks straight at the flat world, y up, with its object's position in the middle of the screen.
// It shows what lies on the layers of its mask. Without a camera only the GUI pass is drawn.
// Left alone it sees every layer, 11.4 units high, over black.
class Camera : public Component {
public:
    // The running cameras, oldest first.
    static std::vector<Camera*> All();
    // The oldest of them, or none.
    static Camera* Main();
    // The oldest that sees the layer, or none.
    static Camera* Seeing(int layer);

    // Layers go from 0 to 30.
    bool Sees(int layer) const;
    float Aspect() const;
    // Screen points are device pixels with y up, as the pointer's are.
    Vector3 ScreenToWorldPoint(Vector3 point) const;
    Vector3 WorldToScreenPoint(Vector3 point) const;
    // Device pixels with y down, as draw commands have them.
    Vector2 WorldToPixel(Vector3 point) const;
    float PixelsPerUnit() const;

    // From the GUI pass: draws what it sees over all that has been drawn so far, also while it is not enabled.
    void Render() const;

    float m_OrthographicSize = 5.7f;  // Half the height that it sees.
    std::uint32_t m_CullingMask = ~0U;
    Color m_BackgroundColor = Color::Black();  // Only the main camera's shows.
};

}  // namespace engine
