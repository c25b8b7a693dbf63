/*
 * Computes the value of a card tree by a recursive walk over its kinds of cards. The walk takes x
 * as a parameter: ExactValue puts in the unknown itself and gets a formula, IsSolvedBy puts in a
 * number. An undefined part makes the whole result undefined through the arithmetic of Formula, so
 * the walk needs no error path.
 */
#include "equation/support/Oracle.h"

#include <functional>
#include <random>

#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"

namespace test {

using namespace equation;

namespace {

Formula Undefined() {
    return Formula{1} / Formula{0};
}

// A picture is another thing than the letter of the same name; printed and see-through letters are one.
Exact NumberFor(char letter, CardType style) {
    static const auto numbers = [] {
        std::mt19937_64 random{2718};
        std::array<Exact, 2 * 26> drawn;
        // The shift leaves 60 bits, so the number is not negative as a signed value and lies below
        // the prime. The fixed seed gives the same numbers in each run.
        for (Exact& number : drawn) number = static_cast<std::int64_t>(random() >> 4);
        return drawn;
    }();
    // Two slots for each letter: the picture "b" has slot 2 * 1 + 1 = 3, the letter "b" slot 2.
    return numbers.at(2 * (letter - 'a') + (style == CardType::Pokemon));
}

Formula ValueOf(const Card* card, const Formula& x);

Formula FaceUpValueOf(const CardElementString* leaf, const Formula& x) {
    if (const auto* created = As<CardElementComplex>(leaf)) return ValueOf(created->m_CardValue, x);
    // The minus in the name is dropped because ValueOf takes the sign from m_IsRecto; using both
    // would cancel it.
    const std::string name = leaf->m_StrValue.substr(leaf->m_StrValue.starts_with('-') ? 1 : 0);
    if (name == "x") return x;
    return name.size() == 1 ? Formula{NumberFor(name.front(), leaf->m_CardType)} : Undefined();
}

Formula ValueOf(const Card* card, const Formula& x) {
    if (const auto* number = As<CardElementNumber>(card)) return Exact{number->ValueAsInt()};
    if (const auto* leaf = As<CardElementString>(card)) {
        return leaf->m_IsRecto ? FaceUpValueOf(leaf, x) : -FaceUpValueOf(leaf, x);
    }
    if (const auto* sum = As<CardGroupAdd>(card)) {
        Formula total;
        for (const auto& [isAdded, term] : sum->m_LEqtGroupElt) {
            total = isAdded ? total + ValueOf(term, x) : total - ValueOf(term, x);
        }
        return total;
    }
    if (const auto* product = As<CardGroupMult>(card)) {
        Formula total{1};
        for (const auto& [isAbove, factor] : product->m_LEqtGroupElt) {
            total = isAbove ? total * ValueOf(factor, x) : total / ValueOf(factor, x);
        }
        return total;
    }
    if (const auto* line = As<CardLine>(card)) return ValueOf(line->m_LeftSide, x) - ValueOf(line->m_RightSide, x);
    if (const auto* capsule = As<CardCapsule>(card)) return ValueOf(capsule->m_Card, x);
    return Undefined();
}

}  // namespace

Formula ExactValue(const Card* card) {
    return ValueOf(card, Formula::X());
}

std::optional<Exact> ExactSolution(const CardLine* line) {
    return ExactValue(line).Root();
}

bool IsSolvedBy(const CardLine* line, Exact x) {
    // The number goes in before any reduction. As a formula x * x / x shrinks to x, but for x = 0
    // it is undefined here.
    return ValueOf(line, x) == Formula{0};
}

}  // namespace test
