#pragma once

#include <memory>
#include <vector>

#include "board/Board.h"
#include "board/CardLineList.h"
#include "board/DisplayManager.h"
#include "board/scenery/MthDrawX.h"
#include "engine/core/Geometry.h"
#include "equation/cards/CardArena.h"

namespace gui {
class MouseController;
}
namespace actions {
class ActionBase;
class ActionManager;
}  // namespace actions
namespace levels {
class LevelPrototype;
}

namespace board {

class CardGroupDeck;

// What the avatar beside the board reacts to.
enum class AvatarState { Idle, Kill0, XminX, DeckToAdd };

enum class DeckEntry { Plain, TurnCardsOnce };

// The level being played, as the board, the rules and the tutorials see it: what lies on the
// table, and the few things that only the play screen can answer or do. The newest one is
// `instance` until it is destroyed, and owns the cards that are made meanwhile.
class RunningLevel {
public:
    enum class State {
        Waiting,        // gestures go to the rules
        ActionRunning,  // a move is being animated
    };

    // None while no level runs.
    static inline RunningLevel* instance = nullptr;

    RunningLevel();
    RunningLevel(const RunningLevel&) = delete;
    RunningLevel& operator=(const RunningLevel&) = delete;
    virtual ~RunningLevel();

    // The play screen's side.

    virtual actions::ActionManager& Actions() = 0;
    virtual gui::MouseController& Mouse() = 0;
    virtual void SetAvatarState(AvatarState /*state*/, equation::Card* /*card*/) {}
    // Tells the player that the last box may not leave the board.
    virtual void OpenXEliminationPopup() {}
    // The level editor shows this level for editing, not for play.
    virtual bool IsBeingEdited() const { return false; }
    // The animation that brings the equation in is running.
    virtual bool IsEquationEntering() { return false; }

    // The rules' side.

    // The copy that follows the finger; none outside a drag.
    virtual equation::Card* DraggedCard() const = 0;
    // Forgets the drag and its card.
    virtual void CleanDrag() = 0;
    // A move waits for its second half on the other side.
    virtual bool IsMoveHalfDone() const = 0;
    // Gives up a half-done move and gives back the deck card that the last move used.
    virtual void UndoRules() = 0;
    virtual engine::Rect ToolBarRect() const = 0;
    // While the hand counter is above 0 the rules show no hints.
    virtual void SetHandCounter(int value) = 0;
    virtual int HandCounter() const = 0;

    // Questions about the table.

    // The live equation; none before the level has started.
    equation::CardLine* GetEqtLine() const { return m_EqtLineList.GetEqtLine(); }
    static int GetNbMove();
    // Looks on both sides and in a visible deck; none if all cards are farther than `reach`.
    equation::Card* FindNearestCardAtPos(engine::Vector2 point, float reach) const;
    // The unarmoured bubble directly around the nearest card.
    equation::CardGroupAdd* FindNearestCardWithBracketAtPos(engine::Vector2 point, float reach) const;

    // Commands.

    // Sets the board up for `prototype` and makes a copy of its equation live. The deck is empty.
    void SetTable(std::shared_ptr<levels::LevelPrototype> prototype);
    // The window has changed its shape since the table was set.
    bool IsTableOutOfShape() const;
    // Fits boards, deck and all lines, stored ones too, to the present screen. For a moment when no card travels.
    void RefitTable();
    // Scales the places of a level file, which are meant for 4:3, to the present screen.
    static void PatchCardPosition(equation::CardLine& line);
    static void AddAMove();
    // Stops input until the running animations end; the board is then laid out again.
    void EnterActionRunning();
    // Lays the live line out. Only rows can be placed at once; a free board always glides.
    void ActivateDplMgr(Placement placement = Placement::Animated);
    // Sizes the deck and places its cards. Answers their places, in deck order.
    std::vector<engine::Vector2> CreateDeckPosition();
    // Flies the deck's cards to `places`. `endAction`, if any, runs once the equation is in too.
    void CreateDeckPositionAnim(DeckEntry entry, const std::vector<engine::Vector2>& places,
                                std::shared_ptr<actions::ActionBase> endAction);
    // Goes back to `line` of the history, which was stored at `place` of the undo stack.
    void JumpBack(const equation::CardLine& line, int place);

    // Works out where the cards of the live line and the deck are on screen, moved by `origin`.
    void PlaceCards(engine::Vector2 origin = {});
    void DrawIndependentCards();

    equation::CardArena m_Arena;
    std::shared_ptr<levels::LevelPrototype> levelPrototype;
    Board board;
    DisplayManager displayManager{*this};
    CardLineList m_EqtLineList;
    CardGroupDeck* m_CardGroupDeck = nullptr;
    bool m_DeckIsVisible = true;
    // Cards that belong to no side and are drawn over the board: flying and dragged copies.
    equation::CardList m_LCardInde;
    // The boxes on the board, refreshed every frame.
    equation::CardList m_LCardX;
    // Their effects, new for each attempt; none before the first.
    std::unique_ptr<MthDrawX> m_DrawX;

    State m_State = State::Waiting;
    int countPassActionRunning = 0;  // frames spent in ActionRunning
    bool m_DplMgrMoveDone = false;   // the board has been laid out since the last move

private:
    engine::Vector2 m_ScreenOfTable;
    engine::Vector2 m_Origin;  // where the cards were last placed from
    equation::CardArena::Scope m_ArenaScope{m_Arena};
};

}  // namespace board
