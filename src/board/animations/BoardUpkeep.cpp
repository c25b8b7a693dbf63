/*
 * Brings the running level back to order by acting on RunningLevel::instance, which has to exist
 * whenever one of these actions starts or steps. The layout actions do their work in StartAction
 * and leave the outcome in the level's m_DplMgrMoveDone, which ActionPutOffLayout sets and the
 * refresh and the cleaning clear. The cleaning then stays alive by counting the manager's other
 * actions.
 */
#include "board/animations/BoardUpkeep.h"

#include <algorithm>

#include "actions/ActionManager.h"
#include "board/RunningLevel.h"
#include "board/animations/ActionCardZoom.h"
#include "equation/cards/CardElementString.h"
#include "equation/cards/CardLine.h"
#include "gui/input/MouseController.h"

namespace board {

using namespace equation;

namespace {

bool IsDrag(gui::MouseController::Type type) {
    using enum gui::MouseController::Type;
    return type == DragStart || type == DragMove || type == DragEnd;
}

bool IsMereUpkeep(const actions::ActionPtr& action) {
    // An action that idles or runs beside the cleaning has to be listed here. Otherwise CountAct
    // never falls to 0 while it runs, and ActionCleanBoard ends at its first step.
    return dynamic_cast<const ActionCardZoom*>(action.get()) || dynamic_cast<const ActionCleanBoard*>(action.get()) ||
           dynamic_cast<const ActionBlockAloneZero*>(action.get());
}

}  // namespace

void ActionRefreshBoard::StartAction() {
    RunningLevel& level = *RunningLevel::instance;
    level.ActivateDplMgr();
    level.m_DplMgrMoveDone = false;
    if (!IsDrag(level.Mouse().CurrentEvt().m_Type)) level.EnterActionRunning();
}

void ActionActiveDplMgr::StartAction() {
    RunningLevel::instance->ActivateDplMgr();
}

bool ActionPutOffLayout::DoAction() {
    RunningLevel::instance->m_DplMgrMoveDone = true;
    return false;
}

int ActionCleanBoard::CountAct() {
    const actions::ActionManager& manager = RunningLevel::instance->Actions();
    // With one cleaning, two zooms and one slide in the manager, this gives 4 - 3 = 1.
    return manager.GetNbAction() - static_cast<int>(std::ranges::count_if(manager.Actions(), IsMereUpkeep));
}

void ActionCleanBoard::StartAction() {
    RunningLevel& level = *RunningLevel::instance;
    level.CleanDrag();
    if (CardLine* line = level.GetEqtLine()) line->SetPhantom(false);
    level.m_LCardInde.clear();
    level.ActivateDplMgr();
    level.m_DplMgrMoveDone = false;
    level.EnterActionRunning();
}

bool ActionCleanBoard::DoAction() {
    return !RunningLevel::instance->Mouse().m_DoEmit && CountAct() == 0;
}

ActionBlockAloneZero::ActionBlockAloneZero(CardElementString* zero)
    : ActionCardScript(zero), m_MySide(zero->GetBoardParent()) {}

void ActionBlockAloneZero::StartAction() {
    Cast<CardElementString>(m_Card)->Lock(true);
}

bool ActionBlockAloneZero::Step() {
    // The count includes the zero itself, so 1 means alone. The side is the one found at
    // construction, even if the zero has moved since.
    return m_MySide->CountElt() < 2;
}

void ActionBlockAloneZero::EndAction() {
    Cast<CardElementString>(m_Card)->Lock(false);
}

}  // namespace board
