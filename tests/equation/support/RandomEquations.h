#pragma once

#include <cstdint>
#include <random>
#include <string>

namespace test {

// Writes expression texts and lines for MakeLine, with every kind of card: pictures or letters, numbers,
// products, fractions, brackets, created cards and subtracted terms. The same seed gives the same texts.
// Nothing keeps a term from coming to 0, so a few lines divide by zero or lose their x: ask the oracle.
class RandomEquations {
public:
    // `depth` is how deep forms may stand inside each other.
    explicit RandomEquations(std::uint32_t seed, int depth = 2) : m_Random(seed), m_Depth(depth) {}

    // An equation of the first degree, in a card style of its own, which the next terms keep.
    // Now and then x stands below a bar.
    std::string Line();
    // A term without x, and one that is of the first degree in x.
    std::string Constant() { return Constant(m_Depth); }
    std::string Linear() { return Linear(m_Depth); }

    // From 0 to count - 1.
    int Below(int count) { return static_cast<int>(m_Random() % count); }

private:
    std::string Constant(int depth);
    std::string Linear(int depth);
    std::string Side(int linearTerms);
    std::string Signed(const std::string& text);

    std::mt19937 m_Random;
    int m_Depth;
    std::string m_Style;
};

}  // namespace test
