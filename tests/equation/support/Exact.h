#pragma once

#include <cstdint>
#include <iosfwd>
#include <optional>
#include <vector>

namespace test {

// A number that is never rounded and never overflows: a remainder modulo the prime 2^61 - 1.
// Fractions that are equal give equal remainders; different ones collide about once in 10^18.
// There is no order, only equality: write Exact(3) / Exact(2) to compare with three halves.
class Exact {
public:
    Exact(std::int64_t whole = 0);  // implicit, so that tests can write plain numbers

    bool operator==(const Exact&) const = default;
    bool IsZero() const { return m_Remainder == 0; }

    Exact operator-() const;
    friend Exact operator+(Exact a, Exact b);
    friend Exact operator-(Exact a, Exact b) { return a + -b; }
    friend Exact operator*(Exact a, Exact b);
    friend Exact operator/(Exact a, Exact b);  // b must not be 0

    // Prints a small fraction as such, anything else as its remainder.
    friend std::ostream& operator<<(std::ostream& out, Exact number);

private:
    std::uint64_t m_Remainder = 0;
};

// A quotient of two polynomials in x: the value of any card tree, whatever x turns out to be.
// It is kept in lowest terms, so that equal values compare equal.
// Dividing by zero gives "undefined", which spreads through every later operation.
class Formula {
public:
    Formula(Exact constant = 0);  // implicit: a number is a formula
    static Formula X();

    bool operator==(const Formula&) const = default;
    bool IsDefined() const { return !m_Denominator.empty(); }
    // The value, when it does not depend on x.
    std::optional<Exact> Constant() const;
    // The value for one x; none where the formula divides by zero.
    std::optional<Exact> At(Exact x) const;
    // The highest power of x in the numerator; 0 for a constant.
    int Degree() const;
    // The x that makes the formula 0, when the numerator is linear.
    std::optional<Exact> Root() const;

    Formula operator-() const;
    friend Formula operator+(const Formula& a, const Formula& b);
    friend Formula operator-(const Formula& a, const Formula& b) { return a + -b; }
    friend Formula operator*(const Formula& a, const Formula& b);
    friend Formula operator/(const Formula& a, const Formula& b);
    friend std::ostream& operator<<(std::ostream& out, const Formula& formula);

private:
    // Lowest power first, without zeros at the end: the zero polynomial is empty.
    using Polynomial = std::vector<Exact>;

    Formula(Polynomial numerator, Polynomial denominator);

    Polynomial m_Numerator;
    Polynomial m_Denominator;
};

}  // namespace test
