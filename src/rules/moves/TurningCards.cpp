// The moves that turn a card over. On the board something else turns with it, so that the value stays.

#include <algorithm>

#include "equation/cards/TreeTools.h"
#include "rules/moves/Move.h"

namespace rules {
namespace {

using namespace actions;
using namespace board;
using namespace equation;

constexpr float kTurnSeconds = 0.5f;

// Groups, the bracket card and whatever is in the capsule of an animation have no other face to show.
bool CanTurn(const Card* card) {
    return Is<CardElementString>(card) && !Is<CardElementBubble>(card);
}

ActionPtr TurnThenRefresh(Card* card, std::string_view ruleName) {
    return Serie(
        {Make<ActionCardTurn>(card, kTurnSeconds), Make<ActionBlockInput>(ruleName), Make<ActionRefreshBoard>()});
}

// The product grows to the left, so that its other factors stay where they are.
void PutMinusOneInFront(CardGroupMult& product) {
    product.Add(MakeNumber(-1), kNumerator, CardGroup::At::Front);
    product.m_WL2.x -= gui::AppStatusManager::CardSize * product.m_ZG2.x;
}

// Lets the player tap a card of the deck over, to play its opposite.
// It costs no move. It also takes part in drags from the deck, but never takes the release.
class RlRuleTurnInDeck final : public RlRuleBase {
public:
    bool CanExecute(const Evt&, Card* card) override { return CanTurn(card) && LevelFunc::CardIsOnDeck(card); }

    void ExecuteClic(const Evt&, Card* card) override {
        StartAction(TurnThenRefresh(card, m_Name));
        StartSound("Sons/SndEff_T_TurnInDeck");
    }
};

// Lets the player turn a term over with a double tap: x becomes -1 times -x.
// A 0 has no opposite, and factors are left to RlRuleTurnInMult.
class RlRuleTurnOnlyCard final : public RlRuleBase {
public:
    bool CanExecute(const Evt&, Card* card) override {
        return CanTurn(card) && !IsNumber(card, 0) && Is<CardGroupAdd>(card->parent);
    }

    void ExecuteClic(const Evt&, Card* card) override {
        AddAMove();
        PutMinusOneInFront(*ProductAround(card));
        StartAction(TurnThenRefresh(card, m_Name));
        StartSound("Sons/SndEff_T_TurnInMult");
    }
};

// Lets the player turn a factor over with a double tap.
// A second factor turns with it, if that tidies the product; otherwise a -1 appears in front.
class RlRuleTurnInMult final : public RlRuleBase {
public:
    bool CanExecute(const Evt&, Card* card) override { return CanTurn(card) && Is<CardGroupMult>(card->parent); }

    void ExecuteClic(const Evt&, Card* card) override {
        AddAMove();
        StartSound("Sons/SndEff_T_TurnInMult");

        auto& product = *Cast<CardGroupMult>(card->parent);
        if (Card* partner = FindTargetToNegate(product, card)) {
            StartAction(Make<ActionCardTurn>(partner, kTurnSeconds));
        } else {
            PutMinusOneInFront(product);
        }
        StartAction(TurnThenRefresh(card, m_Name));
    }

private:
    // Two minus signs cancel. Failing that, a 1 or -1 trades signs with a factor above the bar, and others with a 1.
    static Card* FindTargetToNegate(const CardGroupMult& product, const Card* tapped) {
        CardList others = product.GetLCardInGroup();
        std::erase_if(others, [&](const Card* factor) { return factor == tapped || !CanTurn(factor); });

        auto found = std::ranges::find(others, false, &Card::m_IsRecto);
        if (found == others.end()) {
            found = std::ranges::find_if(others, [&](const Card* factor) {
                return IsUnit(tapped) ? product.CardIsPositiv(factor) : IsNumber(factor, 1);
            });
        }
        return found == others.end() ? nullptr : *found;
    }
};

const RuleRegistration<RlRuleTurnInDeck> turnInDeck{RuleName::kTurnInDeck};
const RuleRegistration<RlRuleTurnOnlyCard> turnOnlyCard{RuleName::kTurnOnlyCard};
const RuleRegistration<RlRuleTurnInMult> turnInMult{RuleName::kTurnInMult};

}  // namespace
}  // namespace rules
