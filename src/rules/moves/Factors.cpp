/*
 * Answers questions about where a factor stands in the card tree, for multiplying it into sums and
 * for collecting it out of them. Both directions rest on the row of a card, above or below the
 * bar, with a card outside a product counting as above. FindTargetGroupAdd looks from a factor to
 * the sums beside it, while FindCommonFactor looks from a factor up to its sum and then through
 * that sum's terms. Apart from AsProduct and MakePlaceholder, the functions only read the tree.
 */
#include "rules/moves/Factors.h"

#include <optional>

#include "board/LevelFunc.h"
#include "equation/cards/Cards.h"
#include "equation/cards/TreeTools.h"
#include "equation/checker/SampleValue.h"

namespace rules {

using namespace equation;

namespace {

// The first sum that `member` of a product is or holds. `row` is the member's, seen from the outermost product.
std::optional<Distribution> FindTargetGroupAddRec(Card* member, bool row) {
    if (auto* sum = As<CardGroupAdd>(member)) return Distribution{sum, row};
    if (const auto* product = As<CardGroupMult>(member)) {
        for (const auto& [innerRow, inner] : product->m_LEqtGroupElt) {
            // Equal rows give the numerator, unequal ones the denominator: a sum below the bar of
            // a product that is itself below the bar ends up above it.
            if (const auto found = FindTargetGroupAddRec(inner, innerRow == row)) return found;
        }
    }
    return std::nullopt;
}

}  // namespace

bool CardIsAbove(const Card* card) {
    const auto* product = As<CardGroupMult>(card->parent);
    return !product || product->CardIsPositiv(card);
}

bool CanBeDivisor(const Card* card) {
    // A created card shows no number on its face, so its value has to be worked out.
    return Is<CardElementComplex>(card) ? !SampleValue::IsZero(card) : !IsNumber(card, 0);
}

bool IsOnlyNumerator(const Card* card) {
    const auto* product = As<CardGroupMult>(card->parent);
    return !product || (product->CardIsPositiv(card) && product->CountPositiv() == 1);
}

Card* TermOf(Card* card) {
    return Is<CardGroupMult>(card->parent) ? card->parent : card;
}

CardGroupAdd* FindParentAdd(const Card* card) {
    return As<CardGroupAdd>(Is<CardGroupMult>(card->parent) ? card->parent->parent : card->parent);
}

CardGroupMult* AsProduct(Card* term) {
    auto* product = As<CardGroupMult>(term);
    // Wrapping changes the tree, so afterwards the term is a factor of the product that is
    // returned.
    return product ? product : WrapInProduct(term);
}

CardElementString* MakePlaceholder() {
    return MakeCard<CardElementString>("Gauffre", CardType::Pokemon);
}

bool IsSwipedOne(const Evt& evt, const Card* card) {
    return gui::MouseController::HasSwipeTiming(evt) && IsNumber(card, 1);
}

std::vector<Distribution> FindTargetGroupAdd(const Card* factor) {
    const auto* product = factor ? As<CardGroupMult>(factor->parent) : nullptr;
    if (!product || !product->ContainCard(factor)) return {};

    const bool factorRow = CardIsAbove(factor);
    std::vector<Distribution> targets;
    for (const auto& [row, member] : product->m_LEqtGroupElt) {
        const auto found = member == factor ? std::nullopt : FindTargetGroupAddRec(member, row);
        if (!found || found->sum->Count() == 0 || (factorRow == kNumerator && found->row == kDenominator)) continue;
        // The same comparison gives the factor's row in the terms. In (x+y)/b the rows differ, so
        // b goes below each term; in 1/(b·(x+y)) they agree, so b goes above, among the terms of
        // the sum below the bar.
        targets.push_back({found->sum, found->row == factorRow});
    }
    return targets;
}

Card* FindOccurrence(Card* term, const Card* factor, bool row) {
    const auto* product = As<CardGroupMult>(term);
    // A lone card has no row below the bar, so a search there finds nothing.
    const CardList candidates = product ? product->Factors(row) : row == kNumerator ? CardList{term} : CardList{};
    for (Card* card : candidates) {
        // Only what the player can pick up, or the collection could never be completed.
        if (Is<CardElementString>(card) && !card->m_InputCardBlocked && card->IsSameValue(factor)) return card;
    }
    return nullptr;
}

CardList FindCommonFactor(const Card* factor) {
    const CardGroupAdd* sum = Is<CardElementString>(factor) ? FindParentAdd(factor) : nullptr;
    if (!sum || sum->Count() < 2 || board::LevelFunc::CardIsLeftOrRightBoard(sum)) return {};

    CardList occurrences;
    for (Card* term : sum->GetLCardInGroup()) {
        // The term of `factor` is searched like the others, so in a·a the first a is listed even
        // if the second was asked about.
        Card* occurrence = FindOccurrence(term, factor, CardIsAbove(factor));
        // One term without the factor voids the whole result, so callers never get a partial list.
        if (!occurrence) return {};
        occurrences.push_back(occurrence);
    }
    return occurrences;
}

}  // namespace rules
