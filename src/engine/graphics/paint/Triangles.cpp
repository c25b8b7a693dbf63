#include "engine/graphics/paint/Triangles.h"

#include <algorithm>
#include <array>
#include <vector>

#include "engine/graphics/paint/Pixel.h"
#include "engine/graphics/paint/Spans.h"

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
    // Each as wide as the area.
    std::span<std::uint32_t> colors;
    std::span<std::uint32_t> samples;

    void Paint(std::array<ScreenVertex, 3> corners) const {
        const auto [highest, lowest] =
            std::minmax({corners[0].position.y, corners[1].position.y, corners[2].position.y});
        if (lowest < static_cast<float>(area.top) || highest > static_cast<float>(area.bottom)) return;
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
        if (begin >= end) return;
        const auto count = static_cast<std::size_t>(end - begin);
        const float perPixel = DivideOr(1, right.position.x - left.position.x, 0);
        const auto shareAt = [&](int x) { return (static_cast<float>(x) + 0.5f - left.position.x) * perPixel; };

        const Color from = left.color * mesh.color;
        const Color to = right.color * mesh.color;
        if (pixel::Pack(from) == pixel::Pack(to)) {
            std::fill_n(colors.begin(), count, pixel::Premultiply(pixel::Pack(from)));
        } else {
            for (int x = begin; x < end; ++x) {
                colors[static_cast<std::size_t>(x - begin)] =
                    pixel::Premultiply(pixel::Pack(LerpUnclamped(from, to, shareAt(x))));
            }
        }
        if (!picture) return spans::Blend(colors.first(count), mesh.blend, row + begin);

        // The walk starts at the triangle's edge, wherever the area cuts it.
        const int edge = std::max(FirstPixelFrom(left.position.x), 0);
        const PixelBox whole = PixelBox::Of(picture->Pixels());
        const auto inPicture = [&](Vector2 uv) { return Scale({uv.x, 1 - uv.y}, whole.ToRect().Size()); };
        const Vector2 way = inPicture(right.uv) - inPicture(left.uv);
        const spans::Walk walk{*picture, whole, spans::Outside::Repetition, inPicture(left.uv) + way * shareAt(edge),
                               way * perPixel};
        spans::Sample(walk, begin - edge, samples.first(count));
        spans::Tint(samples.first(count), colors.data());
        spans::Blend(samples.first(count), mesh.blend, row + begin);
    }
};

}  // namespace

void PaintTriangles(const DrawCommand& mesh, const Raster* picture, Image& canvas, const PixelBox& area) {
    std::vector<std::uint32_t> colors(static_cast<std::size_t>(area.Width()));
    std::vector<std::uint32_t> samples(colors.size());
    const TrianglePainter painter{mesh, picture, canvas, area, colors, samples};
    for (std::size_t first = 0; first + 2 < mesh.triangles.size(); first += 3) {
        painter.Paint({mesh.triangles[first], mesh.triangles[first + 1], mesh.triangles[first + 2]});
    }
}

}  // namespace engine
