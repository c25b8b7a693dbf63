#pragma once

#include <iterator>
#include <random>

#include "engine/core/Geometry.h"

namespace test {

// Chance that repeats itself for a seed, with any standard library.
// Never roll twice among the arguments of one call: their order is the compiler's choice.
class Dice {
public:
    explicit Dice(unsigned seed) : m_Engine(seed) {}

    int Below(int limit) { return static_cast<int>(m_Engine() % static_cast<unsigned>(limit)); }
    bool OneIn(int cases) { return Below(cases) == 0; }
    float Between(int least, int most) { return static_cast<float>(least + Below(most - least + 1)); }
    engine::Vector2 Offset(int reach) { return {Between(-reach, reach), Between(-reach, reach)}; }

    template <class Range>
    auto Pick(const Range& choices) {
        return choices[Below(static_cast<int>(std::size(choices)))];
    }

private:
    std::mt19937 m_Engine;
};

}  // namespace test
