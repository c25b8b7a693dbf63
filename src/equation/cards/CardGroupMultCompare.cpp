// A product's value: how it compares with other cards and with a level's best solution.

#include <algorithm>
#include <limits>
#include <optional>

#include "equation/cards/Cards.h"
#include "equation/cards/EntryMatching.h"
#include "equation/cards/TreeTools.h"
#include "equation/catalogue/CardPrototypeBank.h"

namespace equation {
namespace {

using enum Card::ComparedAbsoluteValue;
using Entry = CardGroup::EqtGroupElt;

// Marks a product that has no value as a number. Unlike NaN it equals itself, so callers can test
// for it with ==.
constexpr double kNoValue = -std::numeric_limits<double>::infinity();

Card::ComparedAbsoluteValue SignAfter(int minusCount) {
    return minusCount % 2 == 0 ? SameSign : OppositeSign;
}

// Counts both rows, since a -1 below the bar changes the sign just as one above it does.
int CountMinusOnes(const CardGroupMult& product) {
    return static_cast<int>(
        std::ranges::count_if(product.m_LEqtGroupElt, [](const Entry& entry) { return IsNumber(entry.m_Value, -1); }));
}

// Counts the factors that the player sees as negative.
int CountNegativeFactors(const CardGroupMult& product) {
    return static_cast<int>(std::ranges::count_if(product.m_LEqtGroupElt, [](const Entry& entry) {
        const Card* factor = entry.m_Value;
        // A sum that is both turned over and completely negative still counts once.
        return !factor->m_IsRecto || (Is<CardGroupAdd>(factor) && factor->IsCompletelyNegativ());
    }));
}

// Such a bracket can hide a minus that the best solution shows elsewhere.
bool HasBracketWithPositiveTerm(const CardGroupMult& product) {
    return std::ranges::any_of(product.m_LEqtGroupElt, [](const Entry& entry) {
        const Card* factor = entry.m_Value;
        return Is<CardGroupAdd>(factor) && factor->m_IsRecto && !factor->IsCompletelyNegativ();
    });
}

}  // namespace

// Each row is multiplied up before the one division, so 2/6 and 1/3 give exactly the same double
// and can be compared with ==. Dividing factor by factor could round differently. An empty product
// has the value 1.
double CardGroupMult::GetValue() const {
    double above = 1;
    double below = 1;
    for (const auto& [positiv, card] : m_LEqtGroupElt) {
        const auto* number = As<CardElementNumber>(card);
        if (!number) return kNoValue;
        (positiv ? above : below) *= number->Value();
    }
    return below == 0 ? kNoValue : above / below;
}

// Negative factors cancel in pairs, whichever row they are in: two give false, three give true. An
// empty product isn't negative.
bool CardGroupMult::IsCompletelyNegativ() const {
    bool isNegative = false;
    for (const Entry& entry : m_LEqtGroupElt) isNegative ^= entry.m_Value->IsCompletelyNegativ();
    return isNegative;
}

int CardGroupMult::IsAnyXPuissanceN(const Card* card) const {
    int power = 0;
    for (const auto& [positiv, factor] : m_LEqtGroupElt) {
        if (factor->IsSameOrOpposite(card)) power += positiv ? 1 : -1;
    }
    // The division drops the remainder towards zero, so a surplus of one on either side gives 0:
    // x*x/x has power 1 and answers 0, x*x*x has 3 and answers 1. Opposite cards count as well, so
    // x*(-x) answers 1.
    return std::clamp(power / 2, -1, 1);
}

Card::ComparedAbsoluteValue CardGroupMult::CompareAbsoluteValue(const Card* other) const {
    if (const auto* leaf = As<CardElementString>(other)) return CompareAbsoluteValue_LL(leaf);
    const auto* product = As<CardGroupMult>(other);
    if (!product) return DifferentValue;

    // Lets products of numbers match whose factors differ, such as 2*3 and 6*1. Values that
    // differ, even in sign alone, go on to the comparison by factors.
    if (const double value = GetValue(); value != kNoValue && value == product->GetValue()) return SameSign;
    return CompareAbsoluteValue_LL(product);
}

// Matches only if exactly one factor besides 1 and -1 is left, and that one is above the bar. A
// product of units alone matches no leaf, not even the card 1.
Card::ComparedAbsoluteValue CardGroupMult::CompareAbsoluteValue_LL(const CardElementString* leaf) const {
    std::optional<ComparedAbsoluteValue> match;
    for (const auto& [positiv, factor] : m_LEqtGroupElt) {
        if (IsUnit(factor)) continue;
        if (match || positiv == kDenominator) return DifferentValue;
        match = factor->CompareAbsoluteValue(leaf);
    }
    if (!match || match == DifferentValue) return DifferentValue;
    // The factor's own opposite sign counts as one more minus: -1*(-x) against x makes two, so the
    // signs are the same.
    return SignAfter(CountMinusOnes(*this) + (match == OppositeSign));
}

Card::ComparedAbsoluteValue CardGroupMult::CompareAbsoluteValue_LL(const CardGroupMult* other) const {
    const auto countProperFactors = [](const CardGroupMult* product) {
        return std::ranges::count_if(product->m_LEqtGroupElt,
                                     [](const Entry& entry) { return !IsUnit(entry.m_Value); });
    };
    // With equal counts, partners for all the other's factors leave none of ours over.
    if (countProperFactors(this) != countProperFactors(other)) return DifferentValue;

    EntryMatching partners{*this};
    // The matching below skips units, so the -1 factors of both products are counted here. For
    // -1*a*b against b*(-a) that makes one, the pair a and -a makes two, and the answer is
    // SameSign.
    int minusCount = CountMinusOnes(*this) + CountMinusOnes(*other);
    for (const Entry& theirs : other->m_LEqtGroupElt) {
        if (IsUnit(theirs.m_Value)) continue;
        ComparedAbsoluteValue relation = DifferentValue;
        const bool hasPartner = partners.Take([&](const Entry& ours) {
            // Partners must be in the same row, or a/b would match b/a.
            if (ours.m_Positiv != theirs.m_Positiv || IsUnit(ours.m_Value)) return false;
            relation = CompareBothWays(theirs.m_Value, ours.m_Value);
            return relation != DifferentValue;
        });
        if (!hasPartner) return DifferentValue;
        if (relation == OppositeSign) ++minusCount;
    }
    return SignAfter(minusCount);
}

int CardGroupMult::CountCardMinusOneNotNecessary() const {
    const int count = CountCard(CardPrototypeBank::m_CardMinusOne);
    // In -1/x the -1 can't go without leaving the numerator empty, so it isn't counted. With two
    // entries, one of them below the bar, the last positive one is the whole numerator.
    const bool isMinusOneOverSomething = Count() == 2 && CountNegativ() == 1 && IsNumber(GetLastPositiv(), -1);
    return isMinusOneOverSomething ? count - 1 : count;
}

// Takes for granted that both have the same value, and compares only how far they are simplified.
// With the spare -1 left out, -1*2*x and 2*x both need two factors and go on to the closer check.
bool CardGroupMult::VerifyGoodSolution(const Card* bestSolution) const {
    const auto countNeeded = [](const CardGroupMult* product) {
        return product->Count() - product->CountCardMinusOneNotNecessary();
    };
    const auto* best = As<CardGroupMult>(bestSolution);
    if (best && countNeeded(this) == countNeeded(best)) return SameSimplifiedDegree(best);

    // -1 times a card is as good as the card turned over.
    return Count() == 2 && !bestSolution->m_IsRecto && CountCard(CardPrototypeBank::m_CardMinusOne) == 1;
}

bool CardGroupMult::SameSimplifiedDegree(const CardGroupMult* best) const {
    // More visible minuses than the best solution means that some could still cancel: (-2)*(-x)
    // fails against 2*x.
    if (CountNegativeFactors(*best) < CountNegativeFactors(*this) && !HasBracketWithPositiveTerm(*this)) return false;

    EntryMatching partners{*best};
    // A -1 needs no partner, but a leftover 1 does. Rows aren't compared, since the value is
    // already known to agree, and factors of the best solution left without a partner go unnoticed
    // here: the equal counts in VerifyGoodSolution have to come first.
    return std::ranges::all_of(m_LEqtGroupElt, [&](const Entry& ours) {
        return ours.m_Value->CompareAbsoluteValue(CardPrototypeBank::m_CardMinusOne) == SameSign ||
               partners.Take([&](const Entry& theirs) { return theirs.m_Value->IsSameOrOpposite(ours.m_Value); });
    });
}

}  // namespace equation
