/*
 * Draws into a row-major array of W * H colours and turns it into a texture on request.
 * Rectangles, the gradient and line segments go through Fill, which clips to the map, while corner
 * pixels go through Pixel, which answers null outside it. The size is fixed at construction, so
 * the index x + y * W holds for the life of the object.
 */
#include "gui/util/WImColor.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/Texture.h"

namespace gui {

using namespace engine;

// Negative sizes become 0 and give an empty map. W and H must stay declared before m_Map, because
// members are initialised in that order and its size is computed from them.
WImColor::WImColor(int width, int height)
    : W(std::max(width, 0)), H(std::max(height, 0)), m_Map(static_cast<std::size_t>(W) * H, Color::Clear()) {}

// With y growing downwards, a positive angle turns clockwise to the viewer: a quarter turn takes
// (1, 0) to (0, 1).
Vector2 WImColor::TurnPoint(float angle, Vector2 point) {
    const float cos = std::cos(angle);
    const float sin = std::sin(angle);
    return {cos * point.x - sin * point.y, sin * point.x + cos * point.y};
}

const Texture* WImColor::TextureFromImage() const {
    Image image(W, H);
    for (int i = 0; i < W * H; ++i) image.SetPixel(i % W, i / W, At(i % W, i / W));
    return Texture::FromPixels(std::move(image));
}

void WImColor::SetColor(Color color) {
    Fill(color, 0, 0, W, H);
}

void WImColor::SetColorRect(Color color, const Rect& where) {
    // Rounds the edges and not the width, so two rectangles that share an edge neither overlap nor
    // leave a gap.
    Fill(color, RoundToInt(where.x), RoundToInt(where.y), RoundToInt(where.XMax()), RoundToInt(where.YMax()));
}

void WImColor::DoDegrade() {
    // Only blue varies. With W = 4 the columns get 0, 0.25, 0.5 and 0.75, so full white is not
    // quite reached.
    for (int x = 0; x < W; ++x) Fill({1, 1, static_cast<float>(x) / static_cast<float>(W), 1}, x, 0, x + 1, H);
}

void WImColor::DrawSeg(Vector2 from, Vector2 to, Color color) {
    constexpr float kStep = 0.25f;
    const float length = Distance(from, to);
    // Walks from near `from` to exactly `to` in quarter-pixel steps, short enough to leave no
    // holes. A length of 1 gives steps 4 to 0; a length of 0 gives a single dot.
    for (int step = FloorToInt(length / kStep); step >= 0; --step) {
        const Vector2 point = Lerp(to, from, DivideOr(static_cast<float>(step) * kStep, length, 0));
        const int x = TruncateToInt(point.x + 0.5f);
        const int y = TruncateToInt(point.y + 0.5f);
        // A 2 by 2 block that would cross the edge is left out whole, not clipped.
        if (x >= 0 && y >= 0 && x < W - 1 && y < H - 1) Fill(color, x, y, x + 2, y + 2);
    }
}

void WImColor::AddBorder(Color inner, Color outer, int cornerRadius) {
    for (int i = 0; i < W * H; ++i) {
        const int x = i % W, y = i / W;
        // Distance to the nearest edge: 0 is the outer line, 1 the inner one.
        const int depth = std::min({x, y, W - 1 - x, H - 1 - y});
        if (depth < 2) *Pixel(x, y) = depth == 0 ? outer : inner;
    }
    // Must follow the straight lines, as the corners overwrite and clear parts of them. Each (i,
    // j) is mirrored into all four corners.
    for (int i = 0; i < cornerRadius; ++i) {
        for (int j = 0; j < cornerRadius; ++j) {
            for (const auto& [x, y] : {std::pair{i, j}, {W - 1 - i, j}, {W - 1 - i, H - 1 - j}, {i, H - 1 - j}}) {
                DrawCorner(inner, outer, x, y, i - cornerRadius, j - cornerRadius, cornerRadius);
            }
        }
    }
}

void WImColor::DrawCorner(Color inner, Color outer, int x, int y, int dx, int dy, int cornerRadius) {
    Color* const pixel = Pixel(x, y);
    // Depth inside the arc. With radius 4, pixel (1, 1) lies 4.24 from the middle, so its depth is
    // -0.24 and it turns transparent; (2, 1) has 0.39 and is outer, (2, 2) has 1.17 and is inner,
    // and (3, 3) has 2.59 and stays as it was.
    const double depth = cornerRadius - std::hypot(dx, dy);
    if (pixel && depth < 2) *pixel = depth < 0 ? pixel->WithAlpha(0) : depth < 1 ? outer : inner;
}

void WImColor::Flip(bool topToBottom, bool leftToRight) {
    // Reversing the whole map flips it both ways.
    if (topToBottom) std::ranges::reverse(m_Map);
    // Equal flags are finished here: both were served by the full reversal, neither needs nothing.
    // For top to bottom alone, reversing each row below undoes the sideways half of that reversal.
    if (topToBottom == leftToRight) return;
    for (auto row = m_Map.begin(); row != m_Map.end(); row += W) std::reverse(row, row + W);
}

Color* WImColor::Pixel(int x, int y) {
    return x >= 0 && y >= 0 && x < W && y < H ? &m_Map[static_cast<std::size_t>(x + y * W)] : nullptr;
}

void WImColor::Fill(Color color, int left, int top, int right, int bottom) {
    // These bounds keep Pixel from returning null, so its result can be dereferenced unchecked.
    for (int y = std::max(top, 0); y < std::min(bottom, H); ++y) {
        for (int x = std::max(left, 0); x < std::min(right, W); ++x) *Pixel(x, y) = color;
    }
}

}  // namespace gui
