#include "rules/Worth.h"

#include <cmath>

#include "equation/cards/CardElementNumber.h"
#include "equation/cards/CardGroupAdd.h"

namespace rules {

using namespace equation;

namespace {

// Counts the card's own entry and those of all groups around it.
bool IsSubtractedFromSide(const Card* card) {
    bool isSubtracted = false;
    for (; card; card = card->parent) isSubtracted ^= IsSubtracted(card);
    return isSubtracted;
}

}  // namespace

bool IsSubtracted(const Card* card) {
    const auto* sum = card ? As<CardGroupAdd>(card->parent) : nullptr;
    return sum && sum->ContainCard(card) && !sum->CardIsPositiv(card);
}

bool HaveSameWorth(const Card* first, const Card* second) {
    return IsSubtracted(first) == IsSubtracted(second) ? first->IsSameValue(second) : first->IsOppositeValue(second);
}

bool HaveOppositeWorth(const Card* first, const Card* second) {
    return IsSubtracted(first) == IsSubtracted(second) ? first->IsOppositeValue(second) : first->IsSameValue(second);
}

double WorthOf(const CardElementNumber* number) {
    return ValueInPlaceOf(number, number->m_PValue);
}

double ValueInPlaceOf(const Card* replaced, double worth) {
    return IsSubtracted(replaced) ? -worth : worth;
}

bool FitsOnACard(double value) {
    return std::abs(value) < 100;
}

bool SignKeepingWorth(const Card* term, const Card* newSum) {
    return IsSubtractedFromSide(term) == IsSubtractedFromSide(newSum) ? kAdded : kSubtracted;
}

}  // namespace rules
