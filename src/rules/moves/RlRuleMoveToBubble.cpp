#include "board/brackets/CardFuncBracket.h"
#include "gui/math/GeometryUtility.h"
#include "rules/moves/Carrying.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;

constexpr float kMarginAroundBubble = gui::AppStatusManager::CardSize / 4;

// Lets the player put a term into a bubble that stands in the same sum. A factor can't go without its product.
// A bracket that goes in loses its own outline, which counts as a second move.
class RlRuleMoveToBubble final : public RlRuleSnapTargetBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        StartSnapTarget();
        const auto* sum = card ? As<CardGroupAdd>(card->parent) : nullptr;
        if (!sum || Is<CardElementBubble>(card)) return false;

        for (Card* term : sum->GetLCardInGroup()) {
            const Bracket* bracket = Bracket::Of(As<CardGroupAdd>(term));
            if (term == card || !bracket || bracket->IsArmored()) continue;
            RegisterSnapTarget(gui::GeometryUtility::ExpandRect(term->m_WG2, kMarginAroundBubble), term);
        }
        return !m_LSnapTarget.empty();
    }

    bool ExecuteSnappingDragEnd(const Evt& evt, Card*) override {
        auto* bubble = Cast<CardGroupAdd>(m_RSTFound->m_AssociatedCard);
        if (!IsFreeToMove(m_CardStart) || !IsFreeToMove(bubble)) return false;

        if (LevelFunc::IsCardBubbleBracket(m_CardStart)) {
            AddAMove();
            m_CardStart->m_CanSimplify = true;
            CardFuncBracket::GetInstance().RemoveBracket(Bracket::Of(Cast<CardGroupAdd>(m_CardStart)));
        }
        StartAction(Serie({
            Make<ActionCardMoveToBubble>(m_CardStart, bubble, evt.m_Pos, ActionCardMoveToBubble::Flight::Play,
                                         SignKeepingWorth(m_CardStart, bubble)),
            Make<ActionRefreshBoard>(),
        }));
        AddAMove();
        return true;
    }
};

const RuleRegistration<RlRuleMoveToBubble> registration{RuleName::kMoveToBubble};

}  // namespace
}  // namespace rules
