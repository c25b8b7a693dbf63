#pragma once

#include <initializer_list>
#include <vector>

#include "actions/ActionBase.h"

namespace actions {

// Plays its steps one after another, and lets go of them all at the end.
// A step is started as soon as the one before it ends, in stepping or in drawing,
// and gets its first DoAction in the next pass.
class ActionSerie : public ActionBase {
public:
    ActionSerie() = default;
    explicit ActionSerie(std::initializer_list<ActionPtr> steps);

    int GetNbAction() const { return static_cast<int>(m_Steps.size()); }
    // -1 before the start and after the end.
    int GetCurrentAction() const { return m_Current; }

    // May be called while the series runs. None is left out, which suits a step that is only sometimes there.
    void AddAction(ActionPtr step);
    void RemoveAllAction();
    void RemoveLastAction();

    void StartAction() override;
    bool DoAction() override;
    bool OnGUI() override;

protected:
    const std::vector<ActionPtr>& Steps() const { return m_Steps; }

private:
    bool Run(bool (ActionBase::*pass)());
    void StartCurrent();

    std::vector<ActionPtr> m_Steps;
    int m_Current = -1;
};

// Plays the same steps several times over.
// The steps are started anew for each round, so they must be of a kind that can be:
// waits, sounds, interpolations and delegates are, groups are not.
class ActionLoop : public ActionSerie {
public:
    explicit ActionLoop(int rounds = 1) : m_NbLoop(rounds) {}

    void StartAction() override;
    bool DoAction() override { return ActionSerie::DoAction() || StartNextRound(); }
    bool OnGUI() override { return ActionSerie::OnGUI() || StartNextRound(); }

private:
    bool StartNextRound();

    std::vector<ActionPtr> m_Round;
    int m_NbLoop;
    int m_CurrentLoop = 0;
};

}  // namespace actions
