#pragma once

#include <memory>
#include <string>

#include "actions/ActionBase.h"
#include "actions/ActionParallel.h"
#include "actions/Stopwatch.h"

namespace tutorials {

// One tutorial, or "step": an action that the tutorial runner drives, not the level's action manager.
// It is started, held back while the cards come in, and then stepped whatever it answers, until the level ends.
// Left alone it plays its group, and an undo ends it.
class MthTutoBase : public actions::ActionBase {
public:
    // Only `Movement` gets the runner's labels.
    enum class Type { GameRule, Movement, InGameInfo };

    explicit MthTutoBase(Type type = Type::Movement) : m_Type(type) {}

    // The level tidies its board only under a finished step.
    bool IsFinished() const { return m_IsFinished; }
    virtual bool HasHint() const { return false; }
    // Whether the runner may draw m_FondName behind it.
    virtual bool DrawBackground() const { return true; }
    // The board shows a move of the step's own, which the step will take back.
    virtual bool HasMoveOnBoard() const { return false; }
    // The banner of a new move hangs over the board.
    virtual bool HasBanner() const { return false; }
    float TimeInStep() const { return m_StartStepTime.Elapsed(); }

    void StartAction() override;
    bool DoAction() override;
    bool OnGUI() override { return m_ActionParallel && m_ActionParallel->OnGUI(); }
    void EndAction() override;
    virtual void SetEnabled(bool enabled) { m_IsEnabled = enabled; }
    // After an undo that leaves moves to take back. One that leaves none starts the step again.
    virtual void DoUndo() { EndAction(); }
    virtual void DoHint() {}
    // Takes back what it has just been showing, such as its hand. It comes again later.
    virtual void AbortAll() {}
    void NextStep() { GoToStep(m_Step + 1); }
    void GoToStep(int which);

    Type m_Type;
    std::string m_FondName;  // a picture for the whole screen; empty for none

protected:
    std::shared_ptr<actions::ActionParallel> m_ActionParallel;
    actions::Stopwatch m_StartTime;
    actions::Stopwatch m_StartStepTime;
    int m_Step = 0;
    float m_TimeEnd = 5;  // seconds after which a group that still plays counts as finished
    bool m_IsFinished = false;
    bool m_IsEnabled = true;
};

}  // namespace tutorials
