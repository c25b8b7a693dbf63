#pragma once

#include "actions/ActionBase.h"
#include "board/animations/ActionCardBase.h"

// The actions that put the running level in order after a move and between moves.
namespace board {

// The last step of a move: lays the board out again, the moment it is started.
// It also sends the level through ActionRunning, unless the last gesture was a drag, whose end does that itself.
class ActionRefreshBoard : public actions::ActionBase {
public:
    void StartAction() override;
    bool DoAction() override { return false; }
};

// Lays the board out again, the moment it is started, and does nothing else.
class ActionActiveDplMgr : public actions::ActionBase {
public:
    void StartAction() override;
    bool DoAction() override { return false; }
};

// Calls off the layout that follows the end of a drag, which would catch a travelling term half way and keep it there.
// For moves that leave input free and end with an ActionRefreshBoard.
class ActionPutOffLayout : public actions::ActionBase {
public:
    bool DoAction() override;
};

// Sweeps up what the last move left: its drag, its ghosts and its floating cards.
// Then it idles in the manager, so that the level does not start another, until a gesture comes or a real action runs.
class ActionCleanBoard : public actions::ActionBase {
public:
    // The running actions other than idlers like this one, locks of zeros, and cards that glide to their places.
    static int CountAct();

    void StartAction() override;
    bool DoAction() override;
};

// Locks a zero that stands alone on its side, until one step after the side has got a second card.
class ActionBlockAloneZero : public ActionCardScript {
public:
    explicit ActionBlockAloneZero(equation::CardElementString* zero);

    void StartAction() override;
    void EndAction() override;

private:
    bool Step() override;

    equation::Card* m_MySide;
};

}  // namespace board
