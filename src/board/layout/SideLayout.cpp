#include "board/layout/SideLayout.h"

#include <algorithm>

#include "equation/cards/CardGroupAdd.h"
#include "gui/app/AppStatusManager.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;
using namespace equation;

namespace {

constexpr int kIterations = 200;
// An undone line comes back from where its cards were before they had been laid out, which can be far.
constexpr int kMostIterations = 1000;
constexpr float kIterationZoom = 0.999f;
constexpr float kBoardFact = 3;  // the board pushes harder than a card, so a crowd shrinks and doesn't spill
constexpr float kBoardMinGap = 5;
constexpr float kCardMinGap = 25;

// A rectangle's extent on one axis.
struct Span {
    float start = 0;
    float length = 0;

    float End() const { return start + length; }
    float Centre() const { return start + length / 2; }
};

// The pushes on one axis: forward is to the right or down.
struct Push {
    float forward = 0;
    float back = 0;

    float Total() const { return forward + back; }
    float Squeeze() const { return std::min(forward, back); }
    float Step() const { return forward - back > 1 ? 1.0f : forward - back < -1 ? -1.0f : 0.0f; }

    void Add(Push other, float weight) {
        forward += other.forward * weight;
        back += other.back * weight;
    }
};

// The far edge draws a card that hangs over it a little further out: it rests kBoardMinGap beyond.
Push BoardPush(Span card, Span board) {
    return {card.start < board.start ? (board.start + kBoardMinGap - card.start) * kBoardFact : 0,
            card.End() > board.End() ? (card.End() - board.End() - kBoardMinGap) * kBoardFact : 0};
}

// How far the card is too close to its neighbour. `yieldsBack` decides when both have the same centre.
Push Overlap(Span card, Span neighbour, bool yieldsBack) {
    if (card.Centre() < neighbour.Centre() || (card.Centre() == neighbour.Centre() && yieldsBack)) {
        return {0, std::max(0.0f, card.End() - neighbour.start + kCardMinGap)};
    }
    return {std::max(0.0f, neighbour.End() + kCardMinGap - card.start), 0};
}

// A term on its way to its place, with the pushes of the present pass.
struct MovingRect {
    Card* card = nullptr;
    Vector2 originalSize;
    Span x;
    Span y;
    Push pushX{};
    Push pushY{};

    void SetBoardInfluence(const Rect& board) {
        pushX = BoardPush(x, {board.x, board.width});
        pushY = BoardPush(y, {board.y, board.height});
    }

    // Each axis counts as much as the two overlap on the other, so cards in different rows leave each other alone.
    // Of two cards on one spot the earlier goes left and down.
    void AddCardInfluence(const MovingRect& neighbour, bool isAfterInList) {
        AddInfluence(Overlap(x, neighbour.x, isAfterInList), Overlap(y, neighbour.y, !isAfterInList));
    }

    // Down and towards the middle. Towards the edge a card would be caught between button and board, and shrink away.
    void AddButtonInfluence(const Rect& button) {
        const bool isOnTheLeft = button.Center().x < gui::GUIUtility::IpadScreen().x / 2;
        AddInfluence(isOnTheLeft ? Push{std::max(0.0f, button.XMax() - x.start), 0}
                                 : Push{0, std::max(0.0f, x.End() - button.x)},
                     {std::max(0.0f, button.YMax() - y.start), 0});
    }

    void AddInfluence(Push overlapX, Push overlapY) {
        pushX.Add(overlapX, DivideOr(overlapY.Total(), y.length, 0));
        pushY.Add(overlapY, DivideOr(overlapX.Total(), x.length, 0));
    }

    void DoMove(float zoom) {
        x = {x.start + pushX.Step(), originalSize.x * zoom};
        y = {y.start + pushY.Step(), originalSize.y * zoom};
    }
};

// The largest zoom at which no term is taller than the board.
float ZoomForHeight(const CardGroupAdd& side, const Rect& board) {
    float zoom = 1;
    for (const Card* term : side.GetLCardInGroup())
        zoom = std::min(zoom, DivideOr(board.height, term->m_WL2.height, 1));
    return zoom;
}

// A crowd shrinks no further than this while it would fill less than a quarter of the board: whoever keeps dropping
// cards in one corner gets a side that spreads, and no specks.
float LeastZoom(const CardGroupAdd& side, const Rect& board) {
    constexpr float kReadable = 0.6f;
    const float least = kReadable * ZoomForHeight(side, board);
    float area = 0;
    for (const Card* term : side.GetLCardInGroup()) area += term->m_WL2.width * term->m_WL2.height;
    return area * least * least < board.width * board.height / 4 ? least : 0;
}

// So far that a card's middle may be covered.
bool LiesAnyUnder(const std::vector<Rect>& buttons, const std::vector<MovingRect>& terms, float zoom) {
    const float quarterOfCard = zoom * gui::AppStatusManager::CardSize / 4;
    return std::ranges::any_of(terms, [&](const MovingRect& term) {
        const Rect inside = Rect{term.x.start, term.y.start, term.x.length, term.y.length}.Grown(-quarterOfCard);
        return std::ranges::any_of(buttons, [&](const Rect& button) { return button.Overlaps(inside); });
    });
}

// One pass. Answers the new zoom.
float ComputeOneDpl(std::vector<MovingRect>& movingRects, const Rect& board, const std::vector<Rect>& buttons,
                    float zoom, float leastZoom, bool isStuck) {
    float squeeze = 0;
    for (MovingRect& moving : movingRects) {
        moving.SetBoardInfluence(board);
        for (const MovingRect& neighbour : movingRects) {
            if (&neighbour != &moving) {
                moving.AddCardInfluence(neighbour, &neighbour > &moving);
            }
        }
        squeeze = std::max({squeeze, moving.pushX.Squeeze(), moving.pushY.Squeeze()});
        // A smaller card is no further from under a button, unless its neighbours keep it there.
        for (const Rect& button : buttons) moving.AddButtonInfluence(button);
        if (isStuck) squeeze = std::max({squeeze, moving.pushX.Squeeze(), moving.pushY.Squeeze()});
    }

    if (squeeze > 1) {
        if (zoom > leastZoom) zoom *= kIterationZoom;
    } else if (squeeze == 0) {
        zoom /= kIterationZoom;
    }
    zoom = std::min(zoom, 1.0f);

    for (MovingRect& moving : movingRects) {
        moving.DoMove(zoom);
    }
    return zoom;
}

}  // namespace

SideLayout LayOutFreely(const CardGroupAdd& side, const Rect& board, float zoom, const std::vector<Rect>& buttons) {
    std::vector<MovingRect> movingRects;
    for (Card* term : side.GetLCardInGroup()) {
        term->ComputeLocal();
        const Rect& rect = term->m_WG2;
        movingRects.push_back({term, term->m_WL2.Size(), {rect.x, rect.width}, {rect.y, rect.height}});
    }

    // The passes alone shrink a side by less than a fifth. The side that waits off the screen has no board.
    if (board.height > 0) zoom = std::min(zoom, ZoomForHeight(side, board));
    const float leastZoom = LeastZoom(side, board);
    const auto isDone = [&](int pass) {
        return pass >= kIterations && (pass >= kMostIterations || !LiesAnyUnder(buttons, movingRects, zoom));
    };
    for (int pass = 0; !isDone(pass); ++pass) {
        zoom = ComputeOneDpl(movingRects, board, buttons, zoom, leastZoom, pass >= kIterations);
    }

    SideLayout layout{{}, zoom};
    for (const MovingRect& moving : movingRects) {
        layout.terms.push_back({moving.card, {moving.x.start, moving.y.start, moving.x.length, moving.y.length}});
    }
    return layout;
}

SideLayout LayOutInRow(const CardGroupAdd& side, const Rect& board, float zoom, RowAlign align) {
    const CardList terms = side.GetLCardInGroup();
    if (terms.empty()) {
        return {{}, zoom};
    }

    float fullWidth = 0;
    for (const Card* term : terms) {
        fullWidth += term->m_WL2.width + 2 * kCardMinGap;
    }
    SideLayout layout{{}, std::min(board.width / fullWidth, ZoomForHeight(side, board))};
    const float margin = kCardMinGap * layout.zoom;
    const float spare = board.width - fullWidth * layout.zoom;

    float left = board.x + (align == RowAlign::Left ? 0 : align == RowAlign::Centre ? spare / 2 : spare);
    for (Card* term : terms) {
        const Vector2 size = term->m_WL2.Size() * layout.zoom;
        layout.terms.push_back({term, Rect::At({left + margin, board.Center().y - size.y / 2}, size)});
        left += size.x + 2 * margin;
    }
    return layout;
}

void Line_RestrainOnY(SideLayout& layout, float maxLineY) {
    for (SideLayout::Term& term : layout.terms) {
        if (term.rect.height > maxLineY) term.rect.SetSize(term.rect.Size() * (maxLineY / term.rect.height));
    }
}

}  // namespace board
