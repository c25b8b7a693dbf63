/*
 * Turns a tree of rectangles with placements and widgets into corners and sizes, which it writes
 * into the rectangles themselves. One pass object handles one axis, and most methods serve both,
 * so a length is a width in one pass and a height in the other. On the way up each rectangle gets
 * a least and a wanted length; on the way down the finished length of its parent turns these into
 * a final one in Put. Heights can be measured only after widths are placed, because wrapped text,
 * aspects and grid columns read them. A width that a height decides stays on the rectangle for the
 * second round.
 */
#include "engine/canvas/LayoutPass.h"

#include <algorithm>

#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/Widget.h"

namespace engine {
namespace {

// Sums of lengths are a little off, which must not cost a column or start a second round.
constexpr float kSlack = 0.01f;

// One child's claim on the length of a row or a column.
struct Claim {
    // Must not exceed `most`, since ShareOut clamps between the two.
    float least = 0;
    float most = 0;
    // Only the ratio to the others counts, but it must be above zero, because the room is divided
    // by the sum.
    float weight = 1;
    // The result. ShareOut overwrites it on each turn until the claim is settled.
    float length = 0;
};

// Shares the room out by weight. Whoever meets a limit keeps it, and the others share what is left.
void ShareOut(std::vector<Claim*> claims, float room) {
    // With room 100 and two claims of weight 1, one of them capped at 30, the level is 50 and the
    // lengths are 30 and 50. The capped one leaves with its 30, and the next turn gives the other
    // 70. Each turn settles a claim or returns, so the loop ends.
    while (!claims.empty()) {
        float weights = 0;
        for (const Claim* claim : claims) weights += claim->weight;
        const float level = room / weights;
        float excess = -room;
        for (Claim* claim : claims) excess += claim->length = Clamp(level * claim->weight, claim->least, claim->most);
        const auto settled = std::erase_if(claims, [&](const Claim* claim) {
            // A positive excess means that the clamped lengths overrun the room, so those raised
            // to their least are final; a negative one settles those held at their most. With no
            // excess the product is zero and nothing more is settled.
            const bool atLimit = (claim->length - level * claim->weight) * excess > 0;
            if (atLimit) room -= claim->length;
            return atLimit;
        });
        if (settled == 0) return;
    }
}

Wish Larger(Wish a, Wish b) {
    return {std::max(a.least, b.least), std::max(a.wanted, b.wanted)};
}

// Without the lower bound an empty row would count one negative gap.
float Gaps(const Layout& layout, int count) {
    return layout.gap * static_cast<float>(std::max(count - 1, 0));
}

float CellsLength(const Layout& layout, int count, float cell) {
    return cell * static_cast<float>(count) + Gaps(layout, count);
}

// Infinity stands for no limit, so that it can go straight into a clamp.
float MostOf(const Extent& extent, float room) {
    return extent.max.IsGiven() ? extent.max.Within(room) : kInfinity;
}

int CountOf(std::span<CanvasRect* const> rects) {
    return static_cast<int>(rects.size());
}

}  // namespace

// The top has no parent in this walk, so `placeTop` gives it its size, once per axis. It runs
// after the measuring, because PlaceAlone reads the wishes of the top.
template <class PlaceTop>
void LayoutPass::Walk(CanvasRect& top, PlaceTop placeTop) {
    std::vector<CanvasRect*> all;
    Prepare(top, top.GetShape(), all);
    for (int round = 0; round < 2; ++round) {
        // New objects for each round, so the request for a second one starts out unset.
        LayoutPass widths(Axis::Horizontal);
        LayoutPass heights(Axis::Vertical);
        for (LayoutPass* pass : {&widths, &heights}) {
            // The list has parents first; read backwards, it has the wishes of the children ready
            // when their parent sums them up.
            for (auto rect = all.rbegin(); rect != all.rend(); ++rect) pass->Measure(**rect);
            placeTop(*pass);
            for (const CanvasRect* rect : all) pass->PlaceChildren(*rect);
        }
        if (!heights.m_NeedsSecondRound) break;
    }
    // Widgets are told only after the last round, when both axes are final. The list holds plain
    // pointers, so the rectangles must stay alive until this loop ends.
    for (const CanvasRect* rect : all) {
        for (Widget* widget : rect->m_Widgets) widget->OnLaidOut();
    }
}

// The root takes the area as it is; its own placement has no say in its size.
void LayoutPass::Run(CanvasRect& root, const Rect& area) {
    Walk(root, [&](const LayoutPass&) {
        root.m_Corner = area.Position();
        root.m_Size = area.Size();
    });
}

// Needs a parent that has already been laid out, whose corner and size are read and not changed.
void LayoutPass::RunAlone(CanvasRect& rect) {
    Walk(rect, [&](LayoutPass& pass) { pass.PlaceAlone(rect, *rect.Parent()); });
}

// Lists parents before their children.
void LayoutPass::Prepare(CanvasRect& rect, Shape shape, std::vector<CanvasRect*>& all) {
    rect.Collect();
    rect.m_Shape = shape;
    // Cleared once per walk and not per round, or the second round would lose the width that the
    // first one found.
    rect.m_WidthForAspect.reset();
    all.push_back(&rect);
    for (CanvasRect* child : rect.m_Children) Prepare(*child, shape, all);
}

std::vector<CanvasRect*> LayoutPass::Arranged(const CanvasRect& parent) {
    std::vector<CanvasRect*> children = parent.m_Children;
    // Anchored and absent children take no room in the parent's arrangement and add nothing to its
    // wish.
    std::erase_if(children, [](const CanvasRect* child) { return child->Placed().anchor || child->Placed().absent; });
    if (parent.Placed().layout.reversed) std::ranges::reverse(children);
    return children;
}

// Reads the grid's placed width, so it must not be called while widths are still being measured.
// The answer is at least 1, which the divisions by it rely on.
int LayoutPass::ColumnsOf(const CanvasRect& grid, int count) {
    const Layout& layout = grid.Placed().layout;
    if (layout.columns > 0) return layout.columns;
    if (layout.cell.x <= 0) return 1;
    // The added gap makes up for the last column, which has none after it: 320 of room with cells
    // of 100 and gaps of 10 gives 330 / 110 = 3.
    const float room = grid.m_Size.x - layout.padding.Total().x;
    return std::clamp(FloorToInt((room + layout.gap + kSlack) / (layout.cell.x + layout.gap)), 1, std::max(count, 1));
}

// Each axis has its own slot, so measuring heights leaves the width wishes in place.
Wish& LayoutPass::WishOf(CanvasRect& rect) const {
    return rect.m_Wishes[static_cast<std::size_t>(m_Axis)];
}

LayoutPass::Span LayoutPass::SpanOf(const CanvasRect& rect) const {
    return {Along(m_Axis, rect.m_Corner), Along(m_Axis, rect.m_Size)};
}

LayoutPass::Span LayoutPass::InnerSpanOf(const CanvasRect& rect) const {
    const Insets& padding = rect.Placed().layout.padding;
    const Span outer = SpanOf(rect);
    return {outer.start + Along(m_Axis, {padding.left, padding.top}),
            std::max(0.0f, outer.length - Along(m_Axis, padding.Total()))};
}

bool LayoutPass::RunsAlong(const CanvasRect& parent) const {
    return parent.Placed().arrangement == (m_Axis == Axis::Horizontal ? Arrangement::Row : Arrangement::Column);
}

// Zero means that the child doesn't grow and is sized by its own wish. A length of kAll counts as
// weight 1 unless a weight is given.
float LayoutPass::WeightOf(const CanvasRect& child) const {
    const Placement& placement = child.Placed();
    return placement.grow > 0 ? placement.grow : placement.Along(m_Axis).length == kAll ? 1 : 0;
}

// Anchors, pivots and alignments count y upwards, spans count it from the top: a y of 1 becomes 0.
float LayoutPass::FromStart(Vector2 point) const {
    return Along(m_Axis, {point.x, 1 - point.y});
}

// Without a given length the neediest child sets the cell for all of them.
float LayoutPass::CellOf(const CanvasRect& grid, Rects children) const {
    float cell = Along(m_Axis, grid.Placed().layout.cell);
    if (cell > 0) return cell;
    for (CanvasRect* child : children) cell = std::max(cell, WishOf(*child).wanted);
    return cell;
}

void LayoutPass::Measure(CanvasRect& rect) const {
    const bool horizontal = m_Axis == Axis::Horizontal;
    const Placement& placement = rect.Placed();
    const Extent& extent = placement.Along(m_Axis);

    Wish wish = MeasureChildren(rect);
    for (Widget* widget : rect.m_Widgets) {
        wish = Larger(wish, horizontal ? widget->WantedWidth() : widget->WantedHeight(rect.m_Size.x));
    }
    // What scrolls can do with any length, however long its content is.
    if (extent.scrolls) wish.least = 0;
    if (extent.length.IsFixed()) {
        // A fixed length replaces what children and widgets asked for.
        wish = {extent.length.units, extent.length.units};
    } else if (placement.aspect > 0 && !horizontal) {
        // The width is already placed here: 200 wide at an aspect of 2 wishes for a height of 100.
        wish = {0, rect.m_Size.x / placement.aspect};
    }
    // Comes last because it must win even over a fixed width in the second round.
    if (horizontal && rect.m_WidthForAspect) wish = {*rect.m_WidthForAspect, *rect.m_WidthForAspect};

    // A limit that depends on the parent's room can't be resolved on the way up; LengthIn applies
    // it on the way down.
    const float most = extent.max.IsFixed() ? extent.max.units : kInfinity;
    WishOf(rect) = {Clamp(wish.least, extent.min, most), Clamp(wish.wanted, extent.min, most)};
}

Wish LayoutPass::MeasureChildren(const CanvasRect& parent) const {
    const std::vector<CanvasRect*> children = Arranged(parent);
    Wish wish;
    if (RunsAlong(parent)) {
        wish = MeasureLine(parent, children);
    } else if (parent.Placed().arrangement == Arrangement::Grid) {
        wish = MeasureGrid(parent, children);
    } else {
        for (CanvasRect* child : children) wish = Larger(wish, WishOf(*child));
    }
    const float padding = Along(m_Axis, parent.Placed().layout.padding.Total());
    return {wish.least + padding, wish.wanted + padding};
}

// Those that grow get equal shares, so the neediest of them decides for all.
Wish LayoutPass::MeasureLine(const CanvasRect& parent, Rects children) const {
    const float gaps = Gaps(parent.Placed().layout, CountOf(children));
    Wish sum{gaps, gaps};
    float weights = 0;
    float perWeight = 0;
    for (CanvasRect* child : children) {
        const Wish wish = WishOf(*child);
        const float weight = WeightOf(*child);
        sum.least += wish.least;
        sum.wanted += weight > 0 ? 0 : wish.wanted;
        weights += weight;
        // With weights 1 and 2 and wishes of 50 and 60, the first needs 50 per unit and the second
        // 30. The line then asks for 3 * 50 = 150, and both get enough.
        perWeight = std::max(perWeight, DivideOr(wish.wanted, weight, 0));
    }
    return {sum.least, sum.wanted + weights * perWeight};
}

// The column count may depend on a width that isn't placed yet, so the width wish is a range: from
// one column to all children side by side, unless the columns are given.
Wish LayoutPass::MeasureGrid(const CanvasRect& grid, Rects children) const {
    const Layout& layout = grid.Placed().layout;
    const int count = CountOf(children);
    const float cell = CellOf(grid, children);
    if (m_Axis == Axis::Horizontal) {
        return {CellsLength(layout, std::max(layout.columns, 1), layout.cell.x),
                CellsLength(layout, layout.columns > 0 ? layout.columns : count, cell)};
    }
    const int columns = ColumnsOf(grid, count);
    // Rounds up to whole rows: 7 children in 3 columns make (7 + 2) / 3 = 3.
    const float height = CellsLength(layout, (count + columns - 1) / columns, cell);
    return {height, height};
}

// With a wish from 40 to 120, a room of 80 gives 80, one of 200 gives 120 and one of 20 gives 40,
// which overruns it. The minimum wins over the maximum where they conflict.
float LayoutPass::LengthIn(CanvasRect& rect, float room, bool stretches) const {
    const Extent& extent = rect.Placed().Along(m_Axis);
    const Wish wish = WishOf(rect);
    float length = Clamp(room, wish.least, wish.wanted);
    if (extent.length.IsGiven()) {
        length = extent.length.Within(room);
    } else if (stretches && extent.length != kFit) {
        length = room;
    }
    return Clamp(length, extent.min, std::max(extent.min, MostOf(extent, room)));
}

void LayoutPass::PlaceChildren(const CanvasRect& parent) {
    const bool isGrid = parent.Placed().arrangement == Arrangement::Grid;
    if (isGrid) PlaceGrid(parent, Arranged(parent));
    if (RunsAlong(parent)) PlaceLine(parent, Arranged(parent));
    for (CanvasRect* child : parent.m_Children) {
        // Across its run a row or a column places each child by itself. An absent child without an
        // anchor is skipped along the run and in a grid.
        if (child->Placed().anchor || !(isGrid || RunsAlong(parent))) PlaceAlone(*child, parent);
    }
}

void LayoutPass::PlaceAlone(CanvasRect& child, const CanvasRect& parent) {
    const Placement& placement = child.Placed();
    const Extent& extent = placement.Along(m_Axis);
    if (placement.anchor) {
        // What has a largest width takes as much of it as there is, and what has an aspect all that it can.
        const bool stretches = m_Axis == Axis::Horizontal && (extent.max.IsGiven() || placement.aspect > 0);
        const Span room = SpanOf(parent);
        // The room has no length, so Put lays the pivot on this point: in a parent 200 wide, a
        // child of 60 with anchor and pivot at 0.5 starts at 100 - 30 = 70. Padding doesn't count.
        const Span point{room.start + room.length * FromStart(*placement.anchor), 0};
        return Put(child, point, LengthIn(child, room.length, stretches), FromStart(placement.pivot));
    }
    const Span room = InnerSpanOf(parent);
    if (parent.Placed().Along(m_Axis).scrolls) {
        // The content keeps its wanted length even beyond the room, and begins at the start
        // whatever the alignment.
        return Put(child, room, std::max(WishOf(child).wanted, LengthIn(child, room.length, false)), 0);
    }
    // A child without an anchor gets here along its parent's run only through RunAlone, and then
    // keeps to its wish as it would in the line.
    Put(child, room, LengthIn(child, room.length, !RunsAlong(parent)), FromStart(parent.Placed().layout.align));
}

// When room is short the longest give way first, so a sentence wraps before the word beside it does.
void LayoutPass::PlaceLine(const CanvasRect& parent, Rects children) {
    const Layout& layout = parent.Placed().layout;
    const Span inner = InnerSpanOf(parent);
    const float room = inner.length - Gaps(layout, CountOf(children));

    // Sized in advance, because the two lists below point into it.
    std::vector<Claim> claims(children.size());
    std::vector<Claim*> growing;
    std::vector<Claim*> others;
    float keptForGrowing = 0;
    for (std::size_t i = 0; i < children.size(); ++i) {
        const Extent& extent = children[i]->Placed().Along(m_Axis);
        const Wish wish = WishOf(*children[i]);
        if (const float weight = WeightOf(*children[i]); weight > 0) {
            claims[i] = {wish.least, std::max(wish.least, MostOf(extent, inner.length)), weight};
            growing.push_back(&claims[i]);
            keptForGrowing += wish.least;
        } else {
            const float most = LengthIn(*children[i], inner.length, false);
            // A given length has its least equal to its most, so it doesn't give way.
            claims[i] = {extent.length.IsGiven() ? most : std::min(wish.least, most), most};
            others.push_back(&claims[i]);
        }
    }
    // The least lengths of the growing ones are set aside first. Wishes of 300 and 50 in a room of
    // 200, with no least in the way, become 150 and 50.
    ShareOut(others, room - keptForGrowing);
    float left = room;
    for (const Claim* claim : others) left -= claim->length;
    ShareOut(growing, left);
    for (const Claim* claim : growing) left -= claim->length;

    // Growing children without a limit leave nothing here. If the line is too long this is
    // negative, and the alignment decides at which end it sticks out.
    float start = inner.start + left * FromStart(layout.align);
    for (std::size_t i = 0; i < children.size(); ++i) {
        // Room and length are equal, so the 0.5 matters only if Put changes the length for an
        // aspect: the child then sits in the middle of its share.
        Put(*children[i], {start, claims[i].length}, claims[i].length, 0.5f);
        start += claims[i].length + layout.gap;
    }
}

void LayoutPass::PlaceGrid(const CanvasRect& grid, Rects children) {
    const bool horizontal = m_Axis == Axis::Horizontal;
    const Layout& layout = grid.Placed().layout;
    const Span inner = InnerSpanOf(grid);
    const int columns = ColumnsOf(grid, CountOf(children));
    const int cells = horizontal ? columns : (CountOf(children) + columns - 1) / columns;
    // Without a given width the columns split the room: 320 with two gaps of 10 makes three cells
    // of 100.
    const float cell = horizontal && layout.cell.x <= 0
                           ? (inner.length - Gaps(layout, columns)) / static_cast<float>(columns)
                           : CellOf(grid, children);
    const float start = inner.start + (inner.length - CellsLength(layout, cells, cell)) * FromStart(layout.align);
    for (int index = 0; CanvasRect * child : children) {
        // Fills row by row: in 3 columns, index 4 lands in column 1 and row 1, counted from 0.
        const auto place = static_cast<float>(horizontal ? index % columns : index / columns);
        Put(*child, {start + place * (cell + layout.gap), cell}, LengthIn(*child, cell, true), 0.5f);
        ++index;
    }
}

void LayoutPass::Put(CanvasRect& rect, Span room, float length, float align) {
    const Placement& placement = rect.Placed();
    if (m_Axis == Axis::Horizontal) {
        length = rect.m_WidthForAspect.value_or(length);
    } else if (placement.aspect > 0) {
        const float width = length * placement.aspect;
        // At an aspect of 2, a box of 300 by 100 needs a width of only 200, so the height decides
        // and the next round starts from 200. In a box of 100 by 100 the width decides, and the
        // height becomes 50.
        const bool heightDecides = placement.width.length == kFit || width < rect.m_Size.x - kSlack;
        // A width already found is kept, so the second round settles the height and doesn't ask
        // again.
        if (heightDecides && !rect.m_WidthForAspect) {
            rect.m_WidthForAspect = width;
            m_NeedsSecondRound = true;
        } else {
            length = std::min(length, rect.m_Size.x / placement.aspect);
        }
    }
    Along(m_Axis, rect.m_Corner) = room.start + (room.length - length) * align;
    Along(m_Axis, rect.m_Size) = length;
}

}  // namespace engine
