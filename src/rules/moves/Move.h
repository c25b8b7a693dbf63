#pragma once

// What the file of a move needs: its bases, the cards, the board's questions and the animations.

#include "actions/ActionManager.h"
#include "board/LevelFunc.h"
#include "board/RunningLevel.h"
#include "board/animations/Animations.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "gui/app/AppStatusManager.h"
#include "levels/LevelPrototype.h"
#include "rules/RlRuleMgr.h"
#include "rules/RuleRegistry.h"
#include "rules/Worth.h"
#include "rules/snapping/RlRuleSnapCardBase.h"
#include "rules/snapping/RlRuleSnapTargetBase.h"
#include "rules/snapping/RlSnapMgr.h"

namespace rules {

// For TrySimplify: repeats `step(side)` on each side until it answers false. Answers whether it ever did anything.
template <class Step>
bool RepeatOnBothSides(equation::CardLine& line, Step step) {
    bool hasChanged = false;
    for (equation::CardGroupAdd* side : line.Sides()) {
        while (step(*side)) hasChanged = true;
    }
    return hasChanged;
}

}  // namespace rules
