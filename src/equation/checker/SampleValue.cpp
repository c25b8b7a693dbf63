#include "equation/checker/SampleValue.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <limits>

#include "equation/cards/Cards.h"
#include "equation/checker/SolverTools.h"

namespace equation::SampleValue {
namespace {

// Each seed is one set of numbers.
constexpr std::array<std::uint64_t, 2> kSeeds{0x243F6A8885A308D3, 0x13198A2E03707344};

constexpr double kTolerance = 1e-9;
// What is left of a sum below this share of its terms' size is rounding, not value.
constexpr double kRoundingNoise = 1e-13;

std::uint64_t Mix(std::uint64_t bits) {
    bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9;
    bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EB;
    return bits ^ (bits >> 31);
}

// Between 1 and 3, whichever face is up. A picture is another thing than the letter of the same name.
double NumberFor(const CardElementString* leaf, std::uint64_t seed) {
    std::uint64_t bits = Mix(seed + (leaf->m_CardType == CardType::Pokemon));
    for (const unsigned char character : leaf->m_StrValue) {
        if (character != '-') bits = Mix(bits + character);
    }
    return 1 + static_cast<double>(bits) * 0x1p-63;
}

// One set of numbers for the letters. x is one of them, unless it is given an expression to stand for.
struct Sample {
    std::uint64_t seed;
    const Card* x = nullptr;
};

double ValueOf(const Card* card, Sample sample);

double SumOf(const CardGroup* sum, Sample sample) {
    double total = 0;
    double size = 0;
    for (const auto& [isAdded, term] : sum->m_LEqtGroupElt) {
        if (IsExactly<Card>(term)) continue;  // a bare card is about to vanish
        const double value = ValueOf(term, sample);
        total += isAdded ? value : -value;
        size += std::abs(value);
    }
    return std::abs(total) < kRoundingNoise * size ? 0 : total;
}

double ProductOf(const CardGroup* product, Sample sample) {
    double total = 1;
    for (const auto& [isAbove, factor] : product->m_LEqtGroupElt) {
        if (IsExactly<Card>(factor)) continue;
        const double value = ValueOf(factor, sample);
        // Not infinity, which a further division would turn back into 0.
        if (!isAbove && value == 0) return std::numeric_limits<double>::quiet_NaN();
        total = isAbove ? total * value : total / value;
    }
    return total;
}

double FaceUpValueOf(const CardElementString* leaf, Sample sample) {
    if (const auto* created = As<CardElementComplex>(leaf)) return ValueOf(created->m_CardValue, sample);
    if (sample.x && solver::IsX(leaf)) return ValueOf(sample.x, {sample.seed});
    return NumberFor(leaf, sample.seed);
}

double ValueOf(const Card* card, Sample sample) {
    if (const auto* number = As<CardElementNumber>(card)) return number->Value();
    if (const auto* sum = As<CardGroupAdd>(card)) return SumOf(sum, sample);
    if (const auto* product = As<CardGroupMult>(card)) return ProductOf(product, sample);
    const double faceUp = FaceUpValueOf(Cast<CardElementString>(card), sample);
    return card->m_IsRecto ? faceUp : -faceUp;
}

bool AreClose(double a, double b) {
    return std::isfinite(a - b) && std::abs(a - b) <= kTolerance * std::max(std::abs(a), std::abs(b));
}

}  // namespace

bool IsFinite(const Card* card, const Card* x) {
    return std::ranges::all_of(kSeeds, [&](std::uint64_t seed) { return std::isfinite(ValueOf(card, {seed, x})); });
}

bool IsZero(const Card* card) {
    return std::ranges::all_of(kSeeds, [&](std::uint64_t seed) { return ValueOf(card, {seed}) == 0; });
}

Card::ComparedAbsoluteValue Compare(const Card* first, const Card* second, const Card* x) {
    const auto agreeWith = [&](double sign) {
        return std::ranges::all_of(kSeeds, [&](std::uint64_t seed) {
            return AreClose(ValueOf(first, {seed, x}), sign * ValueOf(second, {seed, x}));
        });
    };
    using enum Card::ComparedAbsoluteValue;
    return agreeWith(1) ? SameSign : agreeWith(-1) ? OppositeSign : DifferentValue;
}

}  // namespace equation::SampleValue
