#pragma once

#include <iosfwd>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Geometry.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Transform2D.h"

namespace engine {

class TextLayout;

// A corner of a triangle on the screen. `uv` is in fractions of the picture, v from the bottom, and repeats.
struct ScreenVertex {
    Vector2 position;
    Vector2 uv;
    Color color;

    bool operator==(const ScreenVertex&) const = default;
};

// One thing that a frame draws, in device pixels with y down: a picture, a text or a mesh.
// It is a plain record of what was asked for. Making one touches no pixel,
// and two equal ones paint the same.
struct DrawCommand {
    enum class Kind { Picture, Text, Mesh };
    static constexpr Rect kWholePicture{0, 0, 1, 1};

    Kind kind = Kind::Picture;
    // Before the transform. A negative size mirrors. For a text it is the room that the lines take.
    Rect rect{};
    Transform2D transform{};
    Color color{};
    const Texture* texture = nullptr;
    Rect source = kWholePicture;  // In fractions, v from the bottom.
    BlendMode blend = BlendMode::Normal;
    const Texture* maskTexture = nullptr;
    MaskSpace maskSpace = MaskSpace::Picture;
    std::optional<ClearSpot> clearSpot{};
    std::optional<Rect> clip{};  // On the screen.
    std::shared_ptr<const TextLayout> layout{};
    std::vector<ScreenVertex> triangles{};  // Three corners each.
    // Of the texture and the mask together, so that new pixels make it another command. The list fills it in.
    int revision = 0;
    // Of a canvas that lies on the whole window, and so over the bars beside the screen.
    bool isOnWindow = false;

    static DrawCommand Picture(const Rect& rect, const Material& material);
    // Makes it a mesh, with the rectangle around these corners.
    void SetTriangles(std::vector<ScreenVertex> corners);

    // The upright rectangle around it on the screen.
    Rect Bounds() const { return transform.Apply(rect); }
    Vector2 Center() const { return transform.Apply(rect.Center()); }
    // Clockwise, from -180 to 180 degrees.
    float Angle() const;
    // Empty unless it is a text.
    const std::string& Text() const;
    bool operator==(const DrawCommand&) const = default;
};

// All that one frame draws, back to front, over a background colour.
// The display paints it, and tests ask it what the player sees.
// Its questions pass over what is fully transparent.
class DrawList {
public:
    Color background = Color::Black();
    std::vector<DrawCommand> commands;

    // The pictures and meshes whose texture has this path or, for short, this name, in any letter case.
    std::vector<DrawCommand> Pictures(std::string_view pathOrName) const;
    std::vector<DrawCommand> Pictures(const Texture* texture) const;
    bool HasPicture(std::string_view pathOrName) const { return !Pictures(pathOrName).empty(); }
    std::vector<std::string> Texts() const;
    // The topmost that reads exactly so.
    std::optional<DrawCommand> FindText(std::string_view text) const;
    bool HasText(std::string_view text) const { return FindText(text).has_value(); }
    bool operator==(const DrawList&) const = default;

    // Leaves out a picture without a texture, and whatever lies at no finite place.
    void Add(DrawCommand command);
    void Clear();
};

// One line a command, for the message of a failed test.
std::ostream& operator<<(std::ostream& out, const DrawCommand& command);
std::ostream& operator<<(std::ostream& out, const DrawList& list);

}  // namespace engine
