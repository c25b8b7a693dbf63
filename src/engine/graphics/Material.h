#pragma once

#include <optional>

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"

namespace engine {

class Texture;

enum class BlendMode {
    Normal,
    Additive,  // Adds light: for glows, sparks and beams.
};

// What the mask picture is stretched over.
enum class MaskSpace { Picture, Screen };

// An ellipse in fractions of the picture, v from the bottom, with a soft edge.
struct ClearSpot {
    Vector2 center{0.5F, 0.5F};
    Vector2 radius{0, 0};

    bool operator==(const ClearSpot&) const = default;
};

// How a mesh, a particle or a picture of the GUI is painted. A plain value: copy it and change it.
// Left alone it paints plain white with normal blending.
// Masks apply to pictures and quads, not to free meshes.
struct Material {
    static constexpr int kDefaultRenderQueue = 3000;

    const Texture* mainTexture = nullptr;
    Color color{1, 1, 1, 1};
    BlendMode blend = BlendMode::Normal;
    int renderQueue = kDefaultRenderQueue;  // Lower is drawn first.
    // The picture shows only as far as the mask is opaque and bright...
    const Texture* maskTexture = nullptr;
    MaskSpace maskSpace = MaskSpace::Picture;
    // ...and fully inside this spot. With a spot and no mask picture, only the spot shows.
    std::optional<ClearSpot> clearSpot{};
};

}  // namespace engine
