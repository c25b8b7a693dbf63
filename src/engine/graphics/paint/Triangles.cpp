#include "engine/graphics/paint/Triangles.h"

#include <algorithm>
#include <array>

#include "engine/graphics/paint/Pixel.h"
#include "engine/graphics/paint/Spans.h"

namespace engine {
namespace {

// A corner with the mesh's colour worked in, or a place between two.
struct Point {
    Vector2 onScreen;
    Vector2 inPicture;  // In pixels.
    std::uint32_t color;
};

// Always from the upper end, so that both triangles of an edge get the very same number.
Point OnEdge(const Point& upper, const Point& lower, float y) {
    const float share = DivideOr(y - upper.onScreen.y, lower.onScreen.y - upper.onScreen.y, 0);
    return {
        LerpUnclamped(upper.onScreen, lower.onScreen, share), LerpUnclamped(upper.inPicture, lower.inPicture, share),
        pixel::Mix(upper.color, lower.color, share > 0 ? static_cast<std::uint32_t>(std::min(share, 1.0f) * 256) : 0)};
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
    spans::Run run{};

    Point PointOf(const ScreenVertex& corner) const {
        const Vector2 size =
            picture ? Vector2{static_cast<float>(picture->Width()), static_cast<float>(picture->Height())} : Vector2{};
        return {corner.position, Scale({corner.uv.x, 1 - corner.uv.y}, size), pixel::Pack(corner.color * mesh.color)};
    }

    void Paint(const ScreenVertex& a, const ScreenVertex& b, const ScreenVertex& c) {
        const auto [highest, lowest] = std::minmax({a.position.y, b.position.y, c.position.y});
        const int begin = std::max(FirstPixelFrom(highest), area.top);
        const int end = std::min(FirstPixelFrom(lowest), area.bottom);
        if (begin >= end) return;

        std::array corners{PointOf(a), PointOf(b), PointOf(c)};
        std::ranges::sort(corners, {}, [](const Point& corner) { return corner.onScreen.y; });
        const auto& [top, middle, bottom] = corners;
        if (pixel::Alpha(top.color | middle.color | bottom.color) == 0) return;
        for (int row = begin; row < end; ++row) {
            const float y = static_cast<float>(row) + 0.5f;
            Point left = OnEdge(top, bottom, y);
            Point right = y < middle.onScreen.y ? OnEdge(top, middle, y) : OnEdge(middle, bottom, y);
            if (left.onScreen.x > right.onScreen.x) std::swap(left, right);
            PaintSpan(left, right, canvas.Row(row));
        }
    }

    // Steps count from the triangle's edge, wherever the area cuts it.
    void PaintSpan(const Point& left, const Point& right, std::uint32_t* row) {
        const int edge = std::max(FirstPixelFrom(left.onScreen.x), 0);
        const int begin = std::max(edge, area.left);
        const int end = std::min(FirstPixelFrom(right.onScreen.x), area.right);
        if (begin >= end) return;
        const float perPixel = DivideOr(1, right.onScreen.x - left.onScreen.x, 0);
        const float atEdge = (static_cast<float>(edge) + 0.5f - left.onScreen.x) * perPixel;

        if (picture) {
            const Vector2 way = right.inPicture - left.inPicture;
            const spans::Walk walk{*picture, PixelBox::Of(picture->Pixels()), spans::Outside::Repetition,
                                   left.inPicture + way * atEdge, way * perPixel};
            run.Sample(walk, begin - edge, end - begin);
        } else {
            run.FillWhite(end - begin);
        }
        if (left.color == right.color) return run.BlendInto(row + begin, mesh.blend, pixel::Premultiply(left.color));
        run.Tint({left.color, right.color, atEdge, perPixel}, begin - edge);
        run.BlendInto(row + begin, mesh.blend);
    }
};

}  // namespace

void PaintTriangles(const DrawCommand& mesh, const Raster* picture, Image& canvas, const PixelBox& area) {
    TrianglePainter painter{mesh, picture, canvas, area};
    for (std::size_t first = 0; first + 2 < mesh.triangles.size(); first += 3) {
        painter.Paint(mesh.triangles[first], mesh.triangles[first + 1], mesh.triangles[first + 2]);
    }
}

}  // namespace engine
