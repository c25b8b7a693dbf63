#pragma once

#include <optional>

#include "engine/core/Geometry.h"

namespace engine {

// A screen is wide when it is at least as wide as it is high. Each shape may have a layout of its own.
enum class Shape { Wide, Upright };

enum class Axis { Horizontal, Vertical };

constexpr float& Along(Axis axis, Vector2& vector) {
    return axis == Axis::Horizontal ? vector.x : vector.y;
}

constexpr float Along(Axis axis, const Vector2& vector) {
    return axis == Axis::Horizontal ? vector.x : vector.y;
}

// Points of a rectangle, in fractions of it with y up.
inline constexpr Vector2 kTopLeft{0, 1}, kTop{0.5f, 1}, kTopRight{1, 1};
inline constexpr Vector2 kLeft{0, 0.5f}, kCenter{0.5f, 0.5f}, kRight{1, 0.5f};
inline constexpr Vector2 kBottomLeft{0, 0}, kBottom{0.5f, 0}, kBottomRight{1, 0};

// A width or a height: 240, kAll, kAll - 32, Percent(50) + 20, or kFit for what the content needs.
// Left alone it is the parent's choice.
struct Length {
    enum class Kind { Auto, Fit, Given };

    constexpr Length() = default;
    constexpr Length(float fixed) : kind(Kind::Given), units(fixed) {}
    constexpr Length(Kind ofKind, float ofParent, float plus) : kind(ofKind), share(ofParent), units(plus) {}

    constexpr bool IsGiven() const { return kind == Kind::Given; }
    constexpr bool IsFixed() const { return IsGiven() && share == 0; }
    constexpr float Within(float room) const { return share * room + units; }
    constexpr Length operator+(float more) const { return {kind, share, units + more}; }
    constexpr Length operator-(float less) const { return *this + -less; }
    constexpr bool operator==(const Length&) const = default;

    Kind kind = Kind::Auto;
    float share = 0;
    float units = 0;
};

constexpr Length Percent(float percent) {
    return {Length::Kind::Given, percent / 100, 0};
}

// Along a row or a column, this is an equal share of what is left.
inline constexpr Length kAll = Percent(100);
inline constexpr Length kFit{Length::Kind::Fit, 0, 0};

// A width for each side: all; {vertical, horizontal}; {top, sides, bottom}; or clockwise from the top.
struct Insets {
    constexpr Insets(float all = 0) : Insets(all, all) {}
    constexpr Insets(float vertical, float horizontal) : Insets(vertical, horizontal, vertical) {}
    constexpr Insets(float above, float sides, float below) : Insets(above, sides, below, sides) {}
    constexpr Insets(float above, float atRight, float below, float atLeft)
        : top(above), right(atRight), bottom(below), left(atLeft) {}

    constexpr Vector2 Total() const { return {left + right, top + bottom}; }
    constexpr bool operator==(const Insets&) const = default;

    float top, right, bottom, left;
};

// How a parent places the children that have no anchor: over each other, or one after the other.
enum class Arrangement { Stack, Row, Column, Grid };

struct Layout {
    Insets padding{};
    float gap = 0;
    // Where children gather when they leave room.
    Vector2 align = kCenter;
    // Of a grid. 0 columns: as many as fit. A cell 0 wide shares the width; one 0 high is as high as the highest.
    int columns = 0;
    Vector2 cell{};
    bool reversed = false;

    bool operator==(const Layout&) const = default;
};

// What a rectangle says about its width, or about its height.
struct Extent {
    Length length{};
    float min = 0;
    Length max{};
    // Its children get all that they want in this direction, however small it is itself.
    bool scrolls = false;

    bool operator==(const Extent&) const = default;
};

// Where a rectangle lies in its parent, and how it places its own children. Canvas units, y up.
// Left alone it fills a stack; in a row or a column it is as long as its content, and fills the other direction.
// With an anchor it leaves the parent's arrangement and padding, and is as large as its content.
struct Placement {
    Extent width{};
    Extent height{};
    // The point of the parent on which the pivot lies.
    std::optional<Vector2> anchor{};
    Vector2 pivot = kCenter;
    // From where the layout puts it. It moves no neighbour.
    Vector2 offset{};
    // Its weight when a row or a column shares out what is left.
    float grow = 0;
    // Width over height; 0 is free. The height follows the width, and both shrink to the room that there is.
    // With a width of kFit, the width follows the height.
    float aspect = 0;
    // Not laid out, drawn or touched, although its object stays active.
    bool absent = false;
    Arrangement arrangement = Arrangement::Stack;
    Layout layout{};

    Extent& Along(Axis axis) { return axis == Axis::Horizontal ? width : height; }
    const Extent& Along(Axis axis) const { return axis == Axis::Horizontal ? width : height; }
    bool operator==(const Placement&) const = default;
};

// What content asks of the layout in one direction: it can do with `least` and has no use for more than `wanted`.
struct Wish {
    float least = 0;
    float wanted = 0;
};

}  // namespace engine
