/*
 * Plays a list of steps through one index, which is -1 when no step is running. DoAction and OnGUI
 * share Run, so a false answer in either moves the series on. The list is emptied at the end,
 * which is why ActionLoop copies it at its start and refills it for each round.
 */
#include "actions/ActionSerie.h"

#include <cstddef>
#include <utility>

namespace actions {

ActionSerie::ActionSerie(std::initializer_list<ActionPtr> steps) {
    for (const ActionPtr& step : steps) AddAction(step);
}

void ActionSerie::AddAction(ActionPtr step) {
    if (step) m_Steps.push_back(std::move(step));
}

void ActionSerie::RemoveAllAction() {
    m_Steps.clear();
    m_Current = -1;
}

void ActionSerie::RemoveLastAction() {
    if (!m_Steps.empty()) m_Steps.pop_back();
    // If the current step was the one removed, the series is over and its next pass answers false.
    if (m_Current >= GetNbAction()) m_Current = -1;
}

void ActionSerie::StartAction() {
    if (m_Steps.empty()) return;
    m_Current = 0;
    StartCurrent();
}

bool ActionSerie::DoAction() {
    return Run(&ActionBase::DoAction);
}

bool ActionSerie::OnGUI() {
    return Run(&ActionBase::OnGUI);
}

// Here and below the step is held by a reference of its own: its handlers may empty the series.
void ActionSerie::StartCurrent() {
    const ActionPtr step = m_Steps[static_cast<std::size_t>(m_Current)];
    step->StartAction();
}

bool ActionSerie::Run(bool (ActionBase::*pass)()) {
    if (m_Current < 0) return false;
    const ActionPtr step = m_Steps[static_cast<std::size_t>(m_Current)];
    if (((*step).*pass)()) return true;
    // A handler of the step may have emptied the series and left -1. That is tested first, so
    // steps added since are dropped rather than started.
    if (m_Current < 0 || ++m_Current >= GetNbAction()) {
        RemoveAllAction();
        return false;
    }
    StartCurrent();
    return true;
}

void ActionLoop::StartAction() {
    m_Round = Steps();
    m_CurrentLoop = 0;
    ActionSerie::StartAction();
}

bool ActionLoop::StartNextRound() {
    // With three rounds the counter passes at 1 and 2 and stops at 3. The first round does not ask
    // it, so it is played even when the number is 0.
    if (++m_CurrentLoop >= m_NbLoop) return false;
    for (const ActionPtr& step : m_Round) AddAction(step);
    ActionSerie::StartAction();
    return true;
}

}  // namespace actions
