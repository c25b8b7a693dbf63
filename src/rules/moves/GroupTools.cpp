/*
 * Works on whole sums and products: turning them into their opposite, gathering plain numbers
 * across the equals sign, and judging a selection. Turning walks down the tree until it reaches
 * single cards, and collects one animation for each. Gathering changes the equation through
 * actions that take their first step at once, while judging only reads it.
 */
#include "rules/moves/GroupTools.h"

#include <algorithm>

#include "rules/moves/CardSelection.h"
#include "rules/moves/Carrying.h"
#include "rules/moves/Move.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace equation;

namespace {

constexpr float kTurnSeconds = 0.5f;

// Recurses with TurnGroupAdd and TurnGroupMult until it meets a card that is neither a sum nor a
// product.
void AddTurnOf(Card* card, ActionParallel& turns) {
    if (const auto* sum = As<CardGroupAdd>(card)) return TurnGroupAdd(*sum, turns);
    if (const auto* product = As<CardGroupMult>(card)) return TurnGroupMult(*product, turns);
    turns.AddAction(Make<ActionCardTurn>(card, kTurnSeconds));
}

// Destroys the numbers among its terms, and answers their total.
double TakeNumbers(CardGroupAdd& sum) {
    double total = 0;
    for (CardElementNumber* number : sum.GetLNumCard()) {
        total += WorthOf(number);
        StartAndStep(Make<ActionCardDestroy>(number));
    }
    return total;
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

    // Both start true, so a row without cards counts as wholly picked and as not picked at all.
    bool all = true;
    bool none = true;
};

}  // namespace

void TurnGroupAdd(const CardGroupAdd& sum, ActionParallel& turns) {
    for (Card* term : sum.GetLCardInGroup()) AddTurnOf(term, turns);
}

void TurnGroupMult(const CardGroupMult& product, ActionParallel& turns) {
    // One factor is enough, as -(a·b) = (-a)·b; turning two would cancel out.
    if (product.Count() > 0) AddTurnOf(product.Get(0), turns);
}

bool SimplifyEqt(CardGroupAdd& boxSide, CardGroupAdd& otherSide) {
    if (boxSide.GetLNumCard().empty()) return false;
    otherSide.Add(MakeCard<CardElementNumber>(-TakeNumbers(boxSide), CardType::Transparent));
    // With no number there before, the carried one simply stays, and the answer is false although
    // the equation has changed.
    if (otherSide.GetLNumCard().size() < 2) return false;
    // The total is taken before its card is added, so it isn't destroyed with the rest. From x + 3
    // = 5, the other side holds 5 and -3, and ends with 2.
    otherSide.Add(MakeCard<CardElementNumber>(TakeNumbers(otherSide), CardType::Transparent));
    return true;
}

bool CanValidateGP(const CardGroup& group, const CardSelection& selection) {
    if (Is<CardGroupAdd>(&group)) return Share(group.GetLCardInGroup(), selection).all;
    const auto* fraction = As<CardGroupMult>(&group);
    if (!fraction || fraction->CountNegativ() == 0) return true;
    const Share above(fraction->Factors(kNumerator), selection);
    const Share below(fraction->Factors(kDenominator), selection);
    // In (a·b)/(c·d), a with c passes, and so does a with b; a, b and c fail, because a whole row
    // was picked together with part of the other.
    return above.all ? below.none : !below.all || above.none;
}

}  // namespace rules
