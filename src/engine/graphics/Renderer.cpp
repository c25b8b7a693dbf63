#include "engine/graphics/Renderer.h"

#include <algorithm>
#include <span>
#include <utility>

#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

template <class T>
T ValueOrDefault(const std::vector<T>& values, int index) {
    return std::cmp_less(index, values.size()) ? values[static_cast<std::size_t>(index)] : T{};
}

}  // namespace

void QuadRenderer::Draw(const Camera& camera, DrawList& list) const {
    const Vector2 center = camera.WorldToPixel(Object().Position());
    const Vector2 size = Object().WorldScale().XY() * camera.PixelsPerUnit();
    DrawCommand quad = DrawCommand::Picture(Rect::Around(center, size), m_Material);
    quad.transform = Transform2D::Rotation(-Object().Rotation(), center);
    if (!quad.texture) quad.texture = Texture::White();
    list.Add(std::move(quad));
}

void MeshRenderer::Draw(const Camera& camera, DrawList& list) const {
    std::vector<ScreenVertex> corners;
    const auto exists = [this](int index) { return index >= 0 && std::cmp_less(index, m_Mesh.vertices.size()); };
    for (std::span<const int> rest = m_Mesh.triangles; rest.size() >= 3; rest = rest.subspan(3)) {
        if (!std::ranges::all_of(rest.first(3), exists)) continue;
        for (const int index : rest.first(3)) {
            const Vector3 place = Object().TransformPoint(m_Mesh.vertices[static_cast<std::size_t>(index)]);
            corners.push_back(
                {camera.WorldToPixel(place), ValueOrDefault(m_Mesh.uv, index), ValueOrDefault(m_Mesh.colors, index)});
        }
    }
    if (corners.empty()) return;
    DrawCommand command = DrawCommand::Picture({}, m_Material);
    command.SetTriangles(std::move(corners));
    list.Add(std::move(command));
}

}  // namespace engine
