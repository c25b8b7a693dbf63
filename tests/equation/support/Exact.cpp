/*
 * Does arithmetic on remainders modulo a prime and builds quotients of polynomials on top of it.
 * The free functions work on coefficient vectors and hand back trimmed ones, so a vector's size
 * tells the degree. Formula's operators combine such vectors and pass the result through the
 * private constructor, which reduces it to one standard shape. That shape is what lets the
 * defaulted comparison of Formula work.
 */
#include "equation/support/Exact.h"

#include <algorithm>
#include <cassert>
#include <ostream>
#include <utility>

namespace test {
namespace {

constexpr std::int64_t kPrime = (std::int64_t{1} << 61) - 1;
// A product of two remainders can reach almost 2^122, far beyond 64 bits.
__extension__ using Wide = unsigned __int128;

using Polynomial = std::vector<Exact>;

Polynomial Trimmed(Polynomial p) {
    while (!p.empty() && p.back().IsZero()) p.pop_back();
    return p;
}

// Leading terms may cancel, hence the trimming: (1 + x) + (2 - x) leaves the single coefficient 3.
Polynomial Plus(Polynomial a, const Polynomial& b) {
    a.resize(std::max(a.size(), b.size()));
    for (std::size_t i = 0; i < b.size(); ++i) a[i] = a[i] + b[i];
    return Trimmed(std::move(a));
}

Polynomial Times(const Polynomial& a, const Polynomial& b) {
    // One place more than the product needs, so that two empty factors don't ask for a size of -1.
    Polynomial product(a.size() + b.size());
    for (std::size_t i = 0; i < a.size(); ++i) {
        for (std::size_t j = 0; j < b.size(); ++j) product[i + j] = product[i + j] + a[i] * b[j];
    }
    return Trimmed(std::move(product));
}

struct Division {
    Polynomial quotient;
    Polynomial rest;
};

// Long division; the divisor must not be empty. For x^2 - 1 by x - 1, the first term is x and
// leaves x - 1, the second is 1 and leaves nothing, so the quotient is x + 1. The leading
// coefficients cancel exactly, so the rest gets shorter each round and the loop ends.
Division Divide(Polynomial rest, const Polynomial& divisor) {
    Polynomial quotient;
    while (rest.size() >= divisor.size()) {
        Polynomial term(rest.size() - divisor.size() + 1);
        term.back() = rest.back() / divisor.back();
        quotient = Plus(std::move(quotient), term);
        term.back() = -term.back();
        rest = Plus(std::move(rest), Times(term, divisor));
    }
    return {std::move(quotient), std::move(rest)};
}

// Euclid's algorithm; the result is fixed up to a constant factor. With a zero numerator it
// returns the whole denominator, so zero is reduced to 0 / 1.
Polynomial CommonFactor(Polynomial a, Polynomial b) {
    while (!b.empty()) a = std::exchange(b, Divide(a, b).rest);
    return a;
}

Exact Evaluate(const Polynomial& p, Exact x) {
    Exact value;
    // Horner's scheme, from the highest power down: 2 + 3x + x^2 at 5 goes 1, then 1 * 5 + 3 = 8,
    // then 8 * 5 + 2 = 42.
    for (auto coefficient = p.rbegin(); coefficient != p.rend(); ++coefficient) value = value * x + *coefficient;
    return value;
}

void Print(std::ostream& out, const Polynomial& p) {
    out << '(' << (p.empty() ? Exact{} : p.front());
    for (std::size_t power = 1; power < p.size(); ++power) out << " + " << p[power] << " x^" << power;
    out << ')';
}

}  // namespace

// The % of a negative number is negative or 0, so kPrime is added before the second one: -1
// becomes kPrime - 1.
Exact::Exact(std::int64_t whole) : m_Remainder(static_cast<std::uint64_t>((whole % kPrime + kPrime) % kPrime)) {}

Exact Exact::operator-() const {
    return -static_cast<std::int64_t>(m_Remainder);
}

Exact operator+(Exact a, Exact b) {
    // Both remainders are below 2^61, so the sum fits a signed 64-bit number, and the constructor
    // reduces it.
    return static_cast<std::int64_t>(a.m_Remainder + b.m_Remainder);
}

Exact operator*(Exact a, Exact b) {
    return static_cast<std::int64_t>(Wide{a.m_Remainder} * b.m_Remainder % kPrime);
}

Exact operator/(Exact a, Exact b) {
    assert(!b.IsZero());
    if (b == 1) return a;
    // Fermat: b to the power p - 2 is the inverse of b.
    for (std::int64_t power = kPrime - 2; power > 0; power /= 2, b = b * b) {
        // The binary digits of the exponent choose which of the squares b, b^2, b^4 and so on go
        // into a.
        if (power % 2 == 1) a = a * b;
    }
    return a;
}

std::ostream& operator<<(std::ostream& out, Exact number) {
    constexpr std::int64_t kSmall = 10'000;
    for (std::int64_t denominator = 1; denominator < kSmall; ++denominator) {
        // Adding kSmall first lets small negative numerators show up as small remainders. For
        // -3/2, denominator 2 gives 9997, less 10000 is -3.
        const auto numerator = static_cast<std::int64_t>((number * denominator + kSmall).m_Remainder) - kSmall;
        if (numerator > kSmall) continue;
        return denominator == 1 ? out << numerator : out << numerator << '/' << denominator;
    }
    return out << '#' << number.m_Remainder;
}

Formula::Formula(Exact constant) : m_Numerator(Trimmed({constant})), m_Denominator{1} {}

Formula::Formula(Polynomial numerator, Polynomial denominator) {
    // Both vectors stay empty, whatever the numerator was, so undefined formulas compare equal.
    if (denominator.empty()) return;
    if (denominator.size() > 1) {
        const Polynomial common = CommonFactor(numerator, denominator);
        numerator = Divide(std::move(numerator), common).quotient;
        denominator = Divide(std::move(denominator), common).quotient;
    }
    // Makes the denominator's highest coefficient 1: 2x / (4x + 2) becomes (1/2)x / (x + 1/2).
    const Polynomial scale{Exact{1} / denominator.back()};
    m_Numerator = Times(numerator, scale);
    m_Denominator = Times(denominator, scale);
}

Formula Formula::X() {
    return {Polynomial{0, 1}, Polynomial{1}};
}

std::optional<Exact> Formula::Constant() const {
    if (m_Denominator.size() != 1 || Degree() > 0) return std::nullopt;
    return At(0);
}

std::optional<Exact> Formula::At(Exact x) const {
    const Exact denominator = Evaluate(m_Denominator, x);
    if (denominator.IsZero()) return std::nullopt;
    return Evaluate(m_Numerator, x) / denominator;
}

int Formula::Degree() const {
    // The cast comes before the subtraction, as an unsigned size of 0 would wrap around.
    return std::max(0, static_cast<int>(m_Numerator.size()) - 1);
}

std::optional<Exact> Formula::Root() const {
    if (Degree() != 1) return std::nullopt;
    return -m_Numerator[0] / m_Numerator[1];
}

Formula Formula::operator-() const {
    return *this * Exact{-1};
}

Formula operator+(const Formula& a, const Formula& b) {
    return {Plus(Times(a.m_Numerator, b.m_Denominator), Times(b.m_Numerator, a.m_Denominator)),
            Times(a.m_Denominator, b.m_Denominator)};
}

Formula operator*(const Formula& a, const Formula& b) {
    return {Times(a.m_Numerator, b.m_Numerator), Times(a.m_Denominator, b.m_Denominator)};
}

Formula operator/(const Formula& a, const Formula& b) {
    if (!b.IsDefined()) return b;
    // A zero b has an empty numerator, which becomes the denominator here and so makes the result
    // undefined.
    return a * Formula{b.m_Denominator, b.m_Numerator};
}

std::ostream& operator<<(std::ostream& out, const Formula& formula) {
    if (!formula.IsDefined()) return out << "undefined";
    Print(out, formula.m_Numerator);
    if (formula.m_Denominator.size() > 1) Print(out << " / ", formula.m_Denominator);
    return out;
}

}  // namespace test
