#pragma once

#include <span>
#include <vector>

#include "engine/canvas/Placement.h"

namespace engine {

class CanvasRect;

// Gives every rectangle of a tree its size and place, in four walks: wished widths up, widths down, wished heights up
// (texts wrap here), heights down. A second round follows only if a height has to decide a width.
class LayoutPass {
public:
    static void Run(CanvasRect& root, const Rect& area);
    // One that its parent has left out, as if it were the only child.
    static void RunAlone(CanvasRect& rect);

private:
    using Rects = std::span<CanvasRect* const>;

    // A stretch of one axis, counted from the left or from the top.
    struct Span {
        float start = 0;
        float length = 0;
    };

    explicit LayoutPass(Axis axis) : m_Axis(axis) {}

    template <class PlaceTop>
    static void Walk(CanvasRect& top, PlaceTop placeTop);
    static void Prepare(CanvasRect& rect, Shape shape, std::vector<CanvasRect*>& all);
    static std::vector<CanvasRect*> Arranged(const CanvasRect& parent);
    static int ColumnsOf(const CanvasRect& grid, int count);

    Wish& WishOf(CanvasRect& rect) const;
    Span SpanOf(const CanvasRect& rect) const;
    Span InnerSpanOf(const CanvasRect& rect) const;
    bool RunsAlong(const CanvasRect& parent) const;
    float WeightOf(const CanvasRect& child) const;
    float FromStart(Vector2 point) const;
    float CellOf(const CanvasRect& grid, Rects children) const;

    void Measure(CanvasRect& rect) const;
    Wish MeasureChildren(const CanvasRect& parent) const;
    Wish MeasureLine(const CanvasRect& parent, Rects children) const;
    Wish MeasureGrid(const CanvasRect& grid, Rects children) const;

    float LengthIn(CanvasRect& rect, float room, bool stretches) const;
    void PlaceChildren(const CanvasRect& parent);
    void PlaceAlone(CanvasRect& child, const CanvasRect& parent);
    void PlaceLine(const CanvasRect& parent, Rects children);
    void PlaceGrid(const CanvasRect& grid, Rects children);
    void Put(CanvasRect& rect, Span room, float length, float align);

    Axis m_Axis;
    bool m_NeedsSecondRound = false;
};

}  // namespace engine
