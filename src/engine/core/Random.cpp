#include "engine/core/Random.h"

#include <random>

#include "engine/core/Math.h"
#include "engine/core/StaticReset.h"

namespace engine {
namespace {

// The standard fixes this generator's output but not that of its distributions, so those are done by hand.
std::mt19937_64 generator;

const StaticReset reset{[] { generator.seed(); }};

}  // namespace

void Random::Seed(std::uint64_t seed) {
    generator.seed(seed);
}

float Random::Value() {
    return static_cast<float>(generator() >> 40) * 0x1p-24f;
}

float Random::Range(float min, float max) {
    return Lerp(min, max, Value());
}

int Random::Range(int min, int max) {
    if (max <= min) {
        return min;
    }
    const auto count = static_cast<std::uint64_t>(std::int64_t{max} - min);
    return static_cast<int>(min + static_cast<std::int64_t>(generator() % count));
}

}  // namespace engine
