/*
 * Lays out both sides of an equation on the current board and then either moves the cards there or
 * only records where they would go. LayOut does the shared work: it picks a free or a row layout
 * per side and leaves the zooms in Board. Apply turns the result into animations or sets the cards
 * directly, while ComputeEquationRect writes it to the prediction fields and carries it down to
 * the nested cards. A board has to be started before any layout. The two geometry helpers at the
 * end stand apart from this and need no board.
 */
#include "board/DisplayManager.h"

#include <algorithm>
#include <array>

#include "actions/ActionManager.h"
#include "actions/Compose.h"
#include "board/RunningLevel.h"
#include "board/animations/ActionCardZoom.h"
#include "board/layout/SideLayout.h"
#include "engine/core/Errors.h"
#include "equation/cards/CardElementComplex.h"
#include "equation/cards/CardLine.h"
#include "gui/app/AppStatusManager.h"
#include "gui/widgets/ButtonManager.h"

namespace board {

using namespace engine;
using namespace equation;

namespace {

constexpr float kGlideSeconds = 0.3f;
constexpr float kSearchGrid = 50;

enum class Format { Free, InLine };

const Board& CurrentBoard() {
    if (!Board::m_Instance) {
        throw InvalidOperationError("An equation can't be laid out before a board is started");
    }
    return *Board::m_Instance;
}

// Those that reach down onto the boards from the top of the screen. A card beneath one could not be played. Undo counts
// before it shows: the board is at rest by then.
std::vector<Rect> ButtonsOver(const Board& board) {
    std::vector<Rect> places;
    for (const gui::ButtonPtr& button : gui::ButtonManager::Instance().Buttons()) {
        const Rect place = button->GetTrueRect2();
        if (place.y < board.m_RectBoard1.y) places.push_back(place);
    }
    return places;
}

// Both sides, left first. Leaves their zooms in Board.
std::array<SideLayout, 2> LayOut(const CardLine& line, Format format) {
    const Board& board = CurrentBoard();
    const std::vector<Rect> buttons = ButtonsOver(board);
    // `zoom` refers to Board's own value, so each layout is handed the zoom that the last one left
    // for this side, and its answer then replaces it.
    const auto layOutSide = [&](const CardGroupAdd* side, const Rect& rect, float& zoom, RowAlign towardsEqualSign) {
        const RowAlign align = board.m_DisplayHorizontaly ? towardsEqualSign : RowAlign::Centre;
        SideLayout layout =
            format == Format::InLine ? LayOutInRow(*side, rect, zoom, align) : LayOutFreely(*side, rect, zoom, buttons);
        zoom = layout.zoom;
        return layout;
    };
    Rect rightBoard = board.m_RectBoard2;
    // The right board begins a little higher, and its row would not be level with the left one.
    if (format == Format::InLine && board.m_DisplayHorizontaly) {
        // Centres the right board on the equal sign: with the sign at 500 and a height of 400, the
        // board begins at 300. Only this local copy moves, not the rectangle in Board.
        rightBoard.y = board.m_EqualSignPos.y - rightBoard.height / 2;
    }
    const auto [left, right] = line.Sides();
    return {layOutSide(left, board.m_RectBoard1, Board::m_ZoomBoardLeft, RowAlign::Right),
            layOutSide(right, rightBoard, Board::m_ZoomBoardRight, RowAlign::Left)};
}

// Without a level to animate them, the cards go at once.
void Apply(const std::array<SideLayout, 2>& sides, RunningLevel* animateIn) {
    for (const SideLayout& side : sides) {
        const Vector2 zoom{side.zoom, side.zoom};
        for (const auto& [card, rect] : side.terms) {
            if (animateIn) {
                animateIn->Actions().Add(actions::Make<ActionCardZoom>(card, rect.Position(), zoom, kGlideSeconds));
            } else {
                card->m_ZL2 = card->m_ZG2 = zoom;
                card->m_WL2.SetPosition(rect.Position());
                card->m_WG2.SetPosition(rect.Position());
            }
        }
    }
}

void PredictInside(const Card& holder);

void PredictChild(Card& child, Vector2 origin, Vector2 holderZoom) {
    child.m_DplMgrComputedRect =
        Rect::At(origin + Scale(child.m_WL2.Position(), child.m_ZG2), Scale(child.m_WL2.Size(), child.m_ZG2));
    child.m_DplMgrComputedZoom = Scale(child.m_ZL2, holderZoom);
    // Comes last because PredictInside takes the rectangle and the zoom just set as the starting
    // point for the cards further in.
    PredictInside(child);
}

// Goes down through created cards and groups. Any other card holds nothing to predict and ends the
// recursion.
void PredictInside(const Card& holder) {
    const Vector2 origin = holder.m_DplMgrComputedRect.Position();
    if (const auto* created = As<CardElementComplex>(&holder)) {
        const Vector2 roomForSign{CardElementComplex::m_BorderSign / 2, 0};
        PredictChild(*created->m_CardValue, origin + roomForSign, holder.m_DplMgrComputedZoom);
    } else if (const auto* group = As<CardGroup>(&holder)) {
        for (const auto& entry : group->m_LEqtGroupElt) {
            PredictChild(*entry.m_Value, origin, holder.m_DplMgrComputedZoom);
        }
    }
}

// The room around the point at `offset` in `area`. An area without height is a line, with ends but no sides.
float Clearance(const Rect& area, Vector2 offset, const std::vector<Rect>& obstacles) {
    // At (75, 25) in an area of 200 by 100 the edges leave min(75, 125, 25, 75) = 25. A point
    // inside an obstacle gets a negative clearance, so it loses to each point that lies free.
    float clearance = std::min(offset.x, area.width - offset.x);
    if (area.height > 0) {
        clearance = std::min({clearance, offset.y, area.height - offset.y});
    }
    for (const Rect& obstacle : obstacles) {
        clearance = std::min(clearance, DisplayManager::SquareDist(area.Position() + offset, obstacle));
    }
    return clearance;
}

}  // namespace

void DisplayManager::FullBoardProcess() const {
    if (const CardLine* line = levelController ? levelController->GetEqtLine() : nullptr) {
        Apply(LayOut(*line, Format::Free), levelController);
    }
}

void DisplayManager::InlineProcess(CardLine& line, Placement placement) const {
    // A manager made without a level has no levelController, so even Animated places the cards at
    // once.
    Apply(LayOut(line, Format::InLine), placement == Placement::Animated ? levelController : nullptr);
}

void DisplayManager::ComputeEquationRect(CardLine& line) {
    line.ComputeEqtPosZoom({1, 1}, {});
    for (const SideLayout& side : LayOut(line, CurrentBoard().m_IsInLine ? Format::InLine : Format::Free)) {
        for (const auto& [card, rect] : side.terms) {
            card->m_DplMgrComputedRect = rect;
            card->m_DplMgrComputedZoom = {side.zoom, side.zoom};
            PredictInside(*card);
        }
    }
}

void DisplayManager::PlaceEquationInRect(CardLine& line, const Rect& rect) {
    // Room for two card heights gives full size and more room doesn't enlarge the line. A
    // rectangle as high as one card gives 0.5.
    const float zoom = std::min(1.0f, rect.height / (2 * gui::AppStatusManager::CardSize));
    const Vector2 left = CurrentBoard().m_RectInLineBoard1.Center();
    const Vector2 right = CurrentBoard().m_RectInLineBoard2.Center();
    const Vector2 middle{(left.x + right.x) / 2, left.y};
    // Chosen so that the middle of the row boards lands on the centre of `rect`. With the middle
    // at (500, 300), a zoom of 0.5 and a centre of (100, 50), the offset is (-150, -100), and 500
    // * 0.5 - 150 gives 100 again.
    line.ComputeEqtPosZoom({zoom, zoom}, rect.Center() - middle * zoom);
}

Vector2 DisplayManager::FindFurtherPosition(const Rect& area, const std::vector<Rect>& obstacles) {
    const bool isLine = area.height <= 0;
    // A line is searched in a single row at y 0, since endY equals one grid step. A real area
    // starts half a step in, at 25, then 75, 125 and so on.
    const float firstY = isLine ? 0 : kSearchGrid / 2;
    const float endY = isLine ? kSearchGrid : area.height;

    // Remains the answer when no grid point fits, as in an area no wider than 25: the result then
    // lies one unit left of the area's corner.
    Vector2 best{-1, 0};
    float bestClearance = -kInfinity;
    for (float x = kSearchGrid / 2; x < area.width; x += kSearchGrid) {
        for (float y = firstY; y < endY; y += kSearchGrid) {
            if (const float clearance = Clearance(area, {x, y}, obstacles); clearance > bestClearance) {
                best = {x, y};
                bestClearance = clearance;
            }
        }
    }
    return area.Position() + best;
}

float DisplayManager::SquareDist(Vector2 point, const Rect& rect) {
    // Nothing is squared: this is the largest of the four signed gaps. For a rectangle from (0, 0)
    // to (100, 50), the point (130, 60) gives max(30, 10) = 30, and (90, 25) lies inside and gives
    // -10.
    return std::max({rect.x - point.x, point.x - rect.XMax(), rect.y - point.y, point.y - rect.YMax()});
}

}  // namespace board
