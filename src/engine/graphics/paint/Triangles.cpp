#include "engine/graphics/paint/Triangles.h"

#include <algorithm>
#include <array>
#include <optional>
#include <span>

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
    const float share = Clamp01(DivideOr(y - upper.onScreen.y, lower.onScreen.y - upper.onScreen.y, 0));
    return {LerpUnclamped(upper.onScreen, lower.onScreen, share),
            LerpUnclamped(upper.inPicture, lower.inPicture, share),
            pixel::Mix(upper.color, lower.color, share > 0 ? static_cast<std::uint32_t>(share * 256) : 0)};
}

// A pixel belongs to the triangle that holds its middle.
int FirstPixelFrom(float coordinate) {
    return CeilToInt(coordinate - 0.5f);
}

// The corners of a parallelogram in turn, or those of a triangle with one of them twice.
// The third is the lowest, the first the highest, and each of the others lies on one way down.
using Outline = std::array<const ScreenVertex*, 4>;

float HeightOf(const ScreenVertex* corner) {
    return corner->position.y;
}

Outline OutlineOf(std::span<const ScreenVertex, 3> triangle) {
    std::array corners{&triangle[0], &triangle[1], &triangle[2]};
    std::ranges::sort(corners, {}, HeightOf);
    return {corners[0], corners[1], corners[2], corners[2]};
}

// Ribbons and particles are pairs of triangles over which picture and colour run evenly. As one, they are half as
// many spans, and a short span costs more to begin than to paint.
std::optional<Outline> AsParallelogram(std::span<const ScreenVertex, 3> one, std::span<const ScreenVertex, 3> other) {
    const auto cornerNotIn = [](auto triangle, auto neighbour) -> const ScreenVertex* {
        const auto isOwn = [&](const ScreenVertex& corner) { return std::ranges::count(neighbour, corner) == 0; };
        return std::ranges::count_if(triangle, isOwn) == 1 ? &*std::ranges::find_if(triangle, isOwn) : nullptr;
    };
    const ScreenVertex* const a = cornerNotIn(one, other);
    const ScreenVertex* const c = cornerNotIn(other, one);
    if (!a || !c) return std::nullopt;
    const auto index = static_cast<std::size_t>(a - one.data());
    const ScreenVertex* const b = &one[(index + 1) % 3];
    const ScreenVertex* const d = &one[(index + 2) % 3];

    const bool hasEvenColor =
        (a->color == b->color && c->color == d->color) || (a->color == d->color && c->color == b->color);
    const bool isEven = hasEvenColor && Distance(a->position + c->position, b->position + d->position) < 0.01f &&
                        Distance(a->uv + c->uv, b->uv + d->uv) < 1e-5f;
    if (!isEven) return std::nullopt;
    Outline outline{a, b, c, d};
    std::ranges::rotate(outline, std::ranges::min_element(outline, {}, HeightOf));
    return outline;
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

    void Paint(const Outline& outline) {
        const int begin = std::max(FirstPixelFrom(HeightOf(outline[0])), area.top);
        const int end = std::min(FirstPixelFrom(HeightOf(outline[2])), area.bottom);
        if (begin >= end) return;

        const Point top = PointOf(*outline[0]);
        const Point oneSide = PointOf(*outline[1]);
        const Point bottom = PointOf(*outline[2]);
        const Point otherSide = PointOf(*outline[3]);
        if (pixel::Alpha(top.color | oneSide.color | bottom.color | otherSide.color) == 0) return;
        for (int row = begin; row < end; ++row) {
            const float y = static_cast<float>(row) + 0.5f;
            const auto onWayOver = [&](const Point& side) {
                return y < side.onScreen.y || side.onScreen == bottom.onScreen ? OnEdge(top, side, y)
                                                                               : OnEdge(side, bottom, y);
            };
            Point left = onWayOver(oneSide);
            Point right = onWayOver(otherSide);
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
    for (std::span<const ScreenVertex> rest = mesh.triangles; rest.size() >= 3;) {
        const auto pair = rest.size() >= 6 ? AsParallelogram(rest.first<3>(), rest.subspan<3, 3>()) : std::nullopt;
        painter.Paint(pair ? *pair : OutlineOf(rest.first<3>()));
        rest = rest.subspan(pair ? 6 : 3);
    }
}

}  // namespace engine
