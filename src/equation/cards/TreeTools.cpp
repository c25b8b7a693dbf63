/*
 * Edits the tree in place; WrapInProduct and ReplaceInPlace work through card->parent, so the card
 * must have one.
 */
#include "equation/cards/TreeTools.h"

#include "equation/cards/CardGroupMult.h"

namespace equation {

void Dissolve(CardGroup* group, int index) {
    const auto* inner = Cast<CardGroup>(group->Get(index));
    const bool outerSign = group->IsPositiv(index);
    group->RemoveChild(inner);
    // Equal signs give a positive entry: in a - (b - c), c is negative inside a negative entry and
    // comes out positive.
    for (const auto& [sign, card] : inner->m_LEqtGroupElt) group->Add(card, sign == outerSign, index++);
}

CardGroupMult* WrapInProduct(Card* card) {
    auto* product = MakeCard<CardGroupMult>();
    product->CopyPosInfo(card);
    // Must precede Add, while card->parent still names the old group.
    card->parent->ReplaceChild(card, product);
    product->Add(card);
    product->ComputeLocal();
    return product;
}

CardGroupMult* ProductAround(Card* card) {
    auto* product = As<CardGroupMult>(card->parent);
    return product ? product : WrapInProduct(card);
}

void ReplaceInPlace(const Card* card, Card* replacement) {
    replacement->CopyPosInfo(card);
    card->parent->ReplaceChild(card, replacement);
}

}  // namespace equation
