#pragma once

#include <cstdint>

namespace engine {

// The program's one stream of chance, for effects and shuffles; never for secrets.
// It starts from a fixed seed, so tests repeat themselves. The real program seeds it from the clock.
class Random {
public:
    static void Seed(std::uint64_t seed);

    // From 0 up to, but without, 1.
    static float Value();
    static float Range(float min, float max);
    // Never `max`, unless the range is empty: then `min`.
    static int Range(int min, int max);
};

}  // namespace engine
