#pragma once

#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "engine/graphics/Drawable.h"
#include "engine/graphics/Material.h"
#include "engine/scene/Component.h"

namespace engine {

// Something in the cameras' world that is painted with a material.
// Switch the component off to hide it.
class Renderer : public Component, public Drawable {
public:
    explicit Renderer(const Material& material = {}) : m_Material(material) {}

    int RenderQueue() const override { return m_Material.renderQueue; }

    Material m_Material;
};

// The material's picture on a square of one unit around the object, which scales and turns it.
// Without a picture it is a plain square.
class QuadRenderer : public Renderer {
public:
    using Renderer::Renderer;

    void Draw(const Camera& camera, DrawList& list) const override;
};

// Triangles in the space of their object. Rewrite any part at any time.
// A vertex without a colour is white, one without `uv` shows the picture's corner.
// A triangle that names a missing vertex is left out.
struct Mesh {
    std::vector<Vector3> vertices;
    std::vector<Color> colors;
    std::vector<Vector2> uv;     // In fractions of the picture, v from the bottom; the picture repeats.
    std::vector<int> triangles;  // Three indices each, in either winding.

    void Clear() { *this = {}; }
};

// Holds a mesh and draws it as it stands in each frame: for ribbons, trails and cracks.
// It starts empty.
class MeshRenderer : public Renderer {
public:
    using Renderer::Renderer;

    void Draw(const Camera& camera, DrawList& list) const override;

    Mesh m_Mesh;
};

}  // namespace engine
