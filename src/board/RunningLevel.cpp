/*
 * Holds the level being played and keeps its board, undo stack, deck and layouts in step. SetTable
 * must come before RefitTable and JumpBack, which read the prototype it stores. Layouts of the
 * live line go through ActivateDplMgr, which chooses between rows and a free board, while
 * PlaceCards works out the positions on screen and remembers the origin by which everything is
 * shifted. The static functions and LevelFunc reach the level through `instance`, which the newest
 * level takes over.
 */
#include "board/RunningLevel.h"

#include <utility>

#include "board/BoardCardHost.h"
#include "board/CardGroupDeck.h"
#include "board/LevelFunc.h"
#include "board/brackets/Bracket.h"
#include "equation/cards/CardLine.h"
#include "gui/screen/GUIUtility.h"
#include "gui/screen/ScreenManager.h"
#include "levels/LevelPrototype.h"

namespace board {

using namespace engine;
using namespace equation;

namespace {

constexpr Vector2 kFullSize{1, 1};

void Cover(Card& card, const Rect& rect) {
    card.m_WL2 = card.m_WG2 = rect;
}

}  // namespace

RunningLevel::RunningLevel() {
    instance = this;
    BoardCardHost::Install();
    m_CardGroupDeck = MakeCard<CardGroupDeck>();
}

RunningLevel::~RunningLevel() {
    // A newer level may have been made before this one goes. It has then taken over `instance` and
    // must not be unregistered here.
    if (instance == this) {
        instance = nullptr;
    }
}

int RunningLevel::GetNbMove() {
    return instance ? instance->m_EqtLineList.GetNbMove() : 0;
}

Card* RunningLevel::FindNearestCardAtPos(Vector2 point, float reach) const {
    Card* nearest = nullptr;
    const auto search = [&](const CardGroup& group) {
        for (const auto& entry : group.m_LEqtGroupElt) {
            if (Card* nearer = entry.m_Value->FindNearestCardAtPos(reach, point)) {
                // Each later answer replaces an earlier one, so the result is the last card
                // reported in the order left side, right side, deck.
                nearest = nearer;
            }
        }
    };
    if (const CardLine* line = GetEqtLine()) {
        for (const CardGroupAdd* side : line->Sides()) {
            search(*side);
        }
    }
    if (m_DeckIsVisible) {
        search(*m_CardGroupDeck);
    }
    return nearest;
}

CardGroupAdd* RunningLevel::FindNearestCardWithBracketAtPos(Vector2 point, float reach) const {
    const Bracket* bracket = LevelFunc::GetCardBubbleBracket(FindNearestCardAtPos(point, reach));
    return bracket && !bracket->IsArmored() ? bracket->m_Mcga : nullptr;
}

void RunningLevel::SetTable(std::shared_ptr<levels::LevelPrototype> prototype) {
    levelPrototype = std::move(prototype);
    board.m_DisplayLeftSideOnly = levelPrototype->m_DisplayLeftSideOnly;
    board.m_DisplayHorizontaly = levelPrototype->m_DisplayHorizontaly;
    board.Start(levelPrototype->m_FormatInLine);
    m_ScreenOfTable = gui::GUIUtility::IpadScreen();

    // Works on a clone so that the prototype keeps its own line unchanged for the next start. The
    // positions are adapted and the sides sized before the list gets the line, because Start
    // clones it once more for the live line.
    CardLine* line = levelPrototype->m_EqtLine->Clone();
    PatchCardPosition(*line);
    Cover(*line->m_LeftSide, board.m_RectBoard1);
    Cover(*line->m_RightSide, board.m_RectBoard2);
    m_EqtLineList.Start(line);

    m_CardGroupDeck->Reset();
    Cover(*m_CardGroupDeck, board.m_RectDeck);
    m_DeckIsVisible = true;
    m_LCardInde.clear();
    m_State = State::Waiting;
}

bool RunningLevel::IsTableOutOfShape() const {
    return m_ScreenOfTable != gui::GUIUtility::IpadScreen();
}

void RunningLevel::RefitTable() {
    const Vector2 screen = gui::GUIUtility::IpadScreen();
    // exchange hands back the old size while storing the new one, so IsTableOutOfShape turns false
    // from here on. Going from a height of 800 to 600 gives 0.75, and a term at y 200 moves to
    // 150.
    const float stretch = screen.y / std::exchange(m_ScreenOfTable, screen).y;
    board.Start(levelPrototype->m_FormatInLine);

    // Runs over the stored lines as well as the live one, so that an undo after the resize brings
    // back a line that fits the new boards.
    for (int place = 0; place < m_EqtLineList.Count(); ++place) {
        CardLine* line = m_EqtLineList.LineAt(place);
        Cover(*line->m_LeftSide, board.m_RectBoard1);
        Cover(*line->m_RightSide, board.m_RectBoard2);
        for (const CardGroupAdd* side : line->Sides()) {
            for (Card* term : side->GetLCardInGroup()) term->m_WL2.y *= stretch;
        }
    }
    Cover(*m_CardGroupDeck, board.m_RectDeck);
    CreateDeckPosition();
    PlaceCards();
    ActivateDplMgr();
}

void RunningLevel::PatchCardPosition(CardLine& line) {
    const Vector2 ratio = gui::ScreenManager::ScreenStandardToIpadRatio();
    for (const CardGroupAdd* side : line.Sides()) {
        side->ForEachBelow([&](Card* card) {
            card->m_WL2.SetPosition(Scale(card->m_WL2.Position(), ratio));
            card->m_WG2.SetPosition(Scale(card->m_WG2.Position(), ratio));
        });
    }
}

void RunningLevel::AddAMove() {
    if (instance) {
        instance->m_EqtLineList.AddOneMove();
    }
}

void RunningLevel::EnterActionRunning() {
    m_State = State::ActionRunning;
    countPassActionRunning = 0;
    m_DplMgrMoveDone = false;
}

void RunningLevel::ActivateDplMgr(Placement placement) {
    CardLine* line = GetEqtLine();
    if (!line) {
        return;
    }
    if (levelPrototype->m_FormatInLine) {
        // `placement` counts for rows only; a free board is laid out by FullBoardProcess, which
        // animates in any case.
        displayManager.InlineProcess(*line, placement);
    } else if (const Vector2 origin = m_Origin; origin == Vector2{}) {
        displayManager.FullBoardProcess();
    } else {
        // A free board starts from where its cards are on screen, and would keep the history panel's push for good.
        PlaceCards();
        displayManager.FullBoardProcess();
        // PlaceCards has overwritten m_Origin above, so the push is put back from the copy taken
        // in the condition.
        PlaceCards(origin);
    }
}

void RunningLevel::JumpBack(const CardLine& line, int place) {
    int movesGivenUp = 0;
    // Without any help only the start is stored.
    if (levelPrototype->m_HistoryMode == levels::LevelPrototype::HistoryMode::NoHelp) {
        // The stack has no line to rewind to in this mode, so `place` is ignored and the move
        // count stays as it was.
        m_EqtLineList.ReplaceLiveLine(line.Clone());
    } else {
        movesGivenUp = m_EqtLineList.RewindTo(line, place);
    }
    // A half-done move has no stored line and is missing from the count so far. With three stored
    // lines dropped and half a move open, UndoRules runs four times.
    if (IsMoveHalfDone()) {
        ++movesGivenUp;
    }
    for (int move = 0; move < movesGivenUp; ++move) {
        UndoRules();
    }
    // A fusion puts its card in the deck long before it counts as a move.
    m_CardGroupDeck->CheckIfCpxNeeded();
}

void RunningLevel::PlaceCards(Vector2 origin) {
    m_Origin = origin;
    if (CardLine* line = GetEqtLine()) {
        line->ComputeEqtPosZoom(kFullSize, origin);
    }
    // The deck is placed even when there is no line, and with the same origin, so that it moves
    // along with the equation.
    m_CardGroupDeck->ComputeEqtPosZoom(kFullSize, origin);
}

void RunningLevel::DrawIndependentCards() {
    // Loops over a copy, so that a card which leaves or joins the list while being drawn doesn't
    // upset the loop.
    for (Card* card : CardList(m_LCardInde)) {
        card->ComputeLocal();
        // These cards are placed one by one at full size with no offset, so they don't follow
        // m_Origin as the line and the deck do.
        card->ComputeGlobal(kFullSize, {});
        card->DrawCard();
    }
}

}  // namespace board
