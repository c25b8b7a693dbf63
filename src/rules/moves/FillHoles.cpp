// Two ways to fill a hole with a card that is at hand. No tool lists them, so no level can offer them.

#include "equation/cards/TreeTools.h"
#include "equation/catalogue/CardPrototypeBank.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;

bool CanFillAHole(const Card* card) {
    return card && !Is<CardCapsule>(card) && !Is<CardElementBubble>(card);
}

// Lets the player drag a deck card onto one hole. It is silent, and counts no move.
class RlRuleDeckToHole final : public RlRuleSnapCardBase {
public:
    bool CanExecute(const Evt&, Card* card) override { return CanFillAHole(card) && LevelFunc::CardIsOnDeck(card); }

    bool ExecuteDragMoveFirstPass(const Evt& evt, TargetInfo& target) override {
        Card* nearest = CardNear(evt.m_Pos);
        return Is<CardHole>(nearest) && !LevelFunc::CardIsOnDeck(nearest) &&
               ClaimCardWithPriority(nearest, evt, target);
    }

    bool ExecuteSnappingDragEnd(const Evt&, Card*) override {
        ReplaceInPlace(m_CardSnapped, m_CardStart->Clone());
        return true;
    }
};

// Lets the player tap a denominator to copy it into every hole of the equation. It is silent, and counts no move.
class RlRuleDenoToCardHole final : public RlRuleBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        const auto* product = CanFillAHole(card) ? As<CardGroupMult>(card->parent) : nullptr;
        return product && product->CardIsPositiv(card) == kDenominator;
    }

    void ExecuteClic(const Evt&, Card* card) override {
        for (const Card* hole : Level().GetEqtLine()->ListCard(CardPrototypeBank::m_CardHole, LookInCpx::No)) {
            ReplaceInPlace(hole, card->Clone());
        }
        StartAction(Make<ActionRefreshBoard>());
    }
};

const RuleRegistration<RlRuleDeckToHole> deckToHole{RuleName::kDeckToHole};
const RuleRegistration<RlRuleDenoToCardHole> denoToCardHole{RuleName::kDenoToCardHole};

}  // namespace
}  // namespace rules
