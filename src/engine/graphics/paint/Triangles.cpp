#include "engine/graphics/paint/Triangles.h"

#include <algorithm>
#include <array>

#include "engine/graphics/paint/Pixel.h"

namespace engine {
namespace {

ScreenVertex Between(const ScreenVertex& from, const ScreenVertex& to, float t) {
    return {LerpUnclamped(from.position, to.position, t), LerpUnclamped(from.uv, to.uv, t),
            LerpUnclamped(from.color, to.color, t)};
}

// Always from the upper end, so that both triangles of an edge get the very same number.
ScreenVertex OnEdge(const ScreenVertex& upper, const ScreenVertex& lower, float y) {
    return Between(upper, lower, DivideOr(y - upper.position.y, lower.position.y - upper.position.y, 0));
}

// A pixel belongs to the triangle that holds its middle.
int FirstPixelFrom(float coordinate) {
    return CeilToInt(coordinate - 0.5f);
}

struct TrianglePainter {
    const DrawCommand& mesh;
    const Raster* picture;
    Image& canvas;
    PixelBox area;

    void Paint(std::array<ScreenVertex, 3> corners) const {
        std::ranges::sort(corners, {}, [](const ScreenVertex& corner) { return corner.position.y; });
        const auto& [top, middle, bottom] = corners;
        const int end = std::min(FirstPixelFrom(bottom.position.y), area.bottom);
        for (int row = std::max(FirstPixelFrom(top.position.y), area.top); row < end; ++row) {
            const float y = static_cast<float>(row) + 0.5f;
            ScreenVertex left = OnEdge(top, bottom, y);
            ScreenVertex right = y < middle.position.y ? OnEdge(top, middle, y) : OnEdge(middle, bottom, y);
            if (left.position.x > right.position.x) std::swap(left, right);
            PaintSpan(left, right, canvas.Row(row));
        }
    }

    void PaintSpan(const ScreenVertex& left, const ScreenVertex& right, std::uint32_t* row) const {
        const int begin = std::max(FirstPixelFrom(left.position.x), area.left);
        const int end = std::min(FirstPixelFrom(right.position.x), area.right);
        if (!picture && left.color == right.color && mesh.blend == BlendMode::Normal) {
            const std::uint32_t plain = pixel::Premultiply(pixel::Pack(left.color * mesh.color));
            for (int x = begin; x < end; ++x) row[x] = pixel::Over(plain, row[x]);
            return;
        }

        const float perPixel = DivideOr(1, right.position.x - left.position.x, 0);
        for (int x = begin; x < end; ++x) {
            const ScreenVertex here = Between(left, right, (static_cast<float>(x) + 0.5f - left.position.x) * perPixel);
            std::uint32_t value = pixel::Premultiply(pixel::Pack(here.color * mesh.color));
            if (picture) value = pixel::Multiply(value, picture->Sample({here.uv.x, 1 - here.uv.y}));
            row[x] = mesh.blend == BlendMode::Additive ? pixel::Add(value, row[x]) : pixel::Over(value, row[x]);
        }
    }
};

}  // namespace

void PaintTriangles(const DrawCommand& mesh, const Raster* picture, Image& canvas, const PixelBox& area) {
    const TrianglePainter painter{mesh, picture, canvas, area};
    for (std::size_t first = 0; first + 2 < mesh.triangles.size(); first += 3) {
        painter.Paint({mesh.triangles[first], mesh.triangles[first + 1], mesh.triangles[first + 2]});
    }
}

}  // namespace engine
