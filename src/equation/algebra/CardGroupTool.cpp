/*
 * Joins two cards into a new sum or product, and strips groups that have become needless. Joining
 * works on clones, whereas simplifying changes the given tree in place and answers the card that
 * is to stand at its root, so the caller must use the answer and not the old pointer.
 */
#include "equation/algebra/CardGroupTool.h"

#include "equation/cards/Cards.h"

namespace equation::CardGroupTool {
namespace {

template <class Group>
Group* Joined(const Card* first, const Card* second, bool isPositive) {
    // Only the first card is opened up: a + b joined with a subtracted c + d is built by adding
    // one entry, the whole sum c + d, to a copy of a + b.
    Group* group = Is<Group>(first) ? As<Group>(first)->Clone() : MakeCard<Group>();
    if (!Is<Group>(first)) group->Add(first->Clone());
    group->Add(second->Clone(), isPositive);
    return group;
}

}  // namespace

CardGroupAdd* AddOrSub(const Card* first, const Card* second, bool isPositive) {
    return Joined<CardGroupAdd>(first, second, isPositive);
}

CardGroupMult* MultOrDiv(const Card* first, const Card* second, bool isPositive) {
    return Joined<CardGroupMult>(first, second, isPositive);
}

CardGroupAdd* Add(const Card* first, const Card* second) {
    return AddOrSub(first, second, kAdded);
}

CardGroupAdd* Sub(const Card* first, const Card* second) {
    return AddOrSub(first, second, kSubtracted);
}

CardGroupMult* Mult(const Card* first, const Card* second) {
    return MultOrDiv(first, second, kNumerator);
}

CardGroupMult* Div(const Card* first, const Card* second) {
    return MultOrDiv(first, second, kDenominator);
}

bool IsCardGroup(const Card* card) {
    return Is<CardGroup>(card) && !IsExactly<CardGroup>(card);
}

Card* SimplifyStructure_OneLevel(Card* card) {
    const auto* group = IsCardGroup(card) ? As<CardGroup>(card) : nullptr;
    if (!group || group->Count() != 1) return card;
    // The card is not taken out of its group here; putting it in the group's place is left to the
    // caller.
    Card* only = group->Get(0);
    if (group->IsPositiv(0)) return only;
    // A lone denominator must keep its product, since 1 / x is not x. A subtracted card that is no
    // number keeps its sum, which alone holds the minus.
    return Is<CardGroupAdd>(group) && Is<CardElementNumber>(only) ? only->Negate() : card;
}

Card* SimplifyStructure(Card* card) {
    if (!IsCardGroup(card)) return card;
    // Children go first, so that nested shells fall in one pass: in a sum that holds only a
    // product that holds only 5, the product gives way to 5, and then the sum does.
    for (Card* child : As<CardGroup>(card)->GetLCardInGroup()) card->ReplaceChild(child, SimplifyStructure(child));
    return SimplifyStructure_OneLevel(card);
}

Card* CheckNull(Card* card) {
    const auto* sum = As<CardGroupAdd>(card);
    return sum && sum->Count() == 0 ? MakeCard<CardElementNumber>(0, CardType::Pokemon) : card;
}

}  // namespace equation::CardGroupTool
