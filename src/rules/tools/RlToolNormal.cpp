/*
 * Gives the base class three lists of rule names, one for each kind of gesture, and switches the
 * deck on when the tool starts. A rule may stand in several lists: kKill0 and kTurnInDeck are in
 * all three, so dropping a rule means looking at each.
 */
#include "rules/tools/RlToolNormal.h"

#include "board/RunningLevel.h"
#include "rules/RuleName.h"

namespace rules {
namespace {

constexpr std::string_view kClic[] = {
    RuleName::kKill0, RuleName::kKill1, RuleName::kCardDestruction, RuleName::kCreateAOnA, RuleName::kTurnInDeck,
};

constexpr std::string_view kDoubleClic[] = {
    RuleName::kKillBubble, RuleName::kKill0,        RuleName::kAntiCreateCard, RuleName::kSplitN,
    RuleName::kTurnInMult, RuleName::kTurnOnlyCard, RuleName::kTurnInDeck,
};

// The order settles ties: 3 onto -3 cancels and isn't added. Placing a card freely takes what is left.
constexpr std::string_view kDrag[] = {
    RuleName::kKill0,       RuleName::kTurnInDeck, RuleName::kDeckToAdd,    RuleName::kKill1,
    RuleName::kDeckToDiv,   RuleName::kDeckToMult, RuleName::kDeckToBubble, RuleName::kAppears1,
    RuleName::kChangeSide,  RuleName::kXMinusX,    RuleName::kXDivX,        RuleName::kNMultN,
    RuleName::kNAddN,       RuleName::kNXAddNX,    RuleName::kCreateAOnA,   RuleName::kMoveInMult,
    RuleName::kMoveInAdd,   RuleName::kFactorize3, RuleName::kDistribute3,  RuleName::kMoveToBubble,
    RuleName::kMoveInBoard,
};

}  // namespace

// The arrays have static storage, so they outlast the tool.
RlToolNormal::RlToolNormal()
    : RlToolBase(kName, "Images/Fx/Tools/ToolNormal", {.clic = kClic, .doubleClic = kDoubleClic, .drag = kDrag}) {}

void RlToolNormal::Start() {
    RlToolBase::Start();
    // RunningLevel::instance must be set before this tool starts.
    board::RunningLevel::instance->m_DeckIsVisible = true;
}

}  // namespace rules
