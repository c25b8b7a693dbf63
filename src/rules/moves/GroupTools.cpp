#include "rules/moves/GroupTools.h"

#include <algorithm>

#include "equation/algebra/CardFunc.h"
#include "rules/moves/CardSelection.h"
#include "rules/moves/Move.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace equation;

namespace {

constexpr float kTurnSeconds = 0.5f;

void AddTurnOf(Card* card, ActionParallel& turns) {
    if (const auto* sum = As<CardGroupAdd>(card)) return TurnGroupAdd(*sum, turns);
    if (const auto* product = As<CardGroupMult>(card)) return TurnGroupMult(*product, turns);
    turns.AddAction(Make<ActionCardTurn>(card, kTurnSeconds));
}

// How much of some cards is picked, leaf by leaf.
struct Share {
    Share(const CardList& cards, const CardSelection& selection) {
        for (Card* card : cards) {
            for (const Card* leaf : card->IsAGroup() ? As<CardGroup>(card)->GetAllChildRecus() : CardList{card}) {
                (selection.Contains(leaf) ? none : all) = false;
            }
        }
    }

    bool all = true;
    bool none = true;
};

}  // namespace

void TurnGroupAdd(const CardGroupAdd& sum, ActionParallel& turns) {
    for (Card* term : sum.GetLCardInGroup()) AddTurnOf(term, turns);
}

void TurnGroupMult(const CardGroupMult& product, ActionParallel& turns) {
    if (product.Count() > 0) AddTurnOf(product.Get(0), turns);
}

bool SimplifyEqt(CardGroupAdd& boxSide, CardGroupAdd& otherSide) {
    const auto numbers = boxSide.GetLNumCard();
    if (numbers.empty()) return false;

    double total = 0;
    for (const CardElementNumber* number : numbers) {
        total += WorthOf(number);
        boxSide.RemoveChild(number);
    }
    otherSide.Add(MakeCard<CardElementNumber>(-total, CardType::Transparent));
    return CardFunc::SimplifyAddNum(&otherSide);
}

bool CanValidateGP(const CardGroup& group, const CardSelection& selection) {
    if (Is<CardGroupAdd>(&group)) return Share(group.GetLCardInGroup(), selection).all;
    const auto* fraction = As<CardGroupMult>(&group);
    if (!fraction || fraction->CountNegativ() == 0) return true;
    const Share above(fraction->Factors(kNumerator), selection);
    const Share below(fraction->Factors(kDenominator), selection);
    return above.all ? below.none : !below.all || above.none;
}

}  // namespace rules
