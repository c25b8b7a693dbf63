#pragma once

#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"

namespace engine {
class Texture;
}

namespace gui {

// A map of colours to draw a picture into, pixel by pixel and from the top left. It starts transparent.
// What falls outside the map is left out. For tools to come; the game draws no picture so.
class WImColor {
public:
    WImColor(int width, int height);

    // About the origin, in radians.
    static engine::Vector2 TurnPoint(float angle, engine::Vector2 point);

    engine::Color At(int x, int y) const { return m_Map.at(static_cast<std::size_t>(x + y * W)); }
    // A new texture, which the caller destroys.
    const engine::Texture* TextureFromImage() const;

    void SetColor(engine::Color color);
    void SetColorRect(engine::Color color, const engine::Rect& where);
    // From yellow at the left to white at the right.
    void DoDegrade();
    // Two pixels thick.
    void DrawSeg(engine::Vector2 from, engine::Vector2 to, engine::Color color);
    // An outer and an inner line round the map, with its corners cut round.
    void AddBorder(engine::Color inner, engine::Color outer, int cornerRadius);
    // One pixel of a corner, (dx, dy) away from the middle of its arc.
    void DrawCorner(engine::Color inner, engine::Color outer, int x, int y, int dx, int dy, int cornerRadius);
    void Flip(bool topToBottom, bool leftToRight);

    const int W;
    const int H;

private:
    engine::Color* Pixel(int x, int y);
    void Fill(engine::Color color, int left, int top, int right, int bottom);

    std::vector<engine::Color> m_Map;
};

}  // namespace gui
