/*
 * Checks the easing curves through Interpolation::Interpol: their ends, their smoothness, some
 * known points, and what a number outside the enum gives. At turns each result into a share of the
 * change, so that all curves can be compared on a scale where 0 is the start and 1 the end.
 */
#include "engine/core/Interpolation.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Start, change and duration all differ, so mixing them up shows. Linear at 0.25 is asked for time
// 0.5, gives 11, and (11 - 10) / 4 is 0.25 again.
float At(Easing easing, float fraction) {
    constexpr float kStart = 10, kChange = 4, kDuration = 2;
    return (Interpolation::Interpol(easing, fraction * kDuration, kStart, kChange, kDuration) - kStart) / kChange;
}

TEST(Interpolation, EveryCurveRunsFromStartToEndWithoutAJump) {
    // BackEaseOutIn has to stay the last enumerator, or curves added after it go untested.
    for (int number = 0; number <= static_cast<int>(Easing::BackEaseOutIn); ++number) {
        SCOPED_TRACE(number);
        const auto easing = static_cast<Easing>(number);
        EXPECT_NEAR(At(easing, 0), 0, 0.001f);
        // The end must be met exactly, while the start may be off by a thousandth.
        EXPECT_EQ(At(easing, 1), 1);
        for (float step = 0; step < 1000; ++step) {
            ASSERT_NEAR(At(easing, step / 1000), At(easing, (step + 1) / 1000), 0.05f) << step;
        }
    }
}

TEST(Interpolation, CurvesHaveTheirShapes) {
    const struct {
        Easing easing;
        float fraction;
        float expected;
    } cases[] = {
        {Easing::Linear, 0.25f, 0.25f},
        {Easing::QuadEaseIn, 0.5f, 0.25f},
        {Easing::QuadEaseOut, 0.5f, 0.75f},
        {Easing::QuadEaseInOut, 0.75f, 0.875f},
        {Easing::QuadEaseOutIn, 0.25f, 0.375f},
        {Easing::ExpoEaseOut, 0.1f, 0.5f},
        {Easing::CubicEaseIn, 0.5f, 0.125f},
        {Easing::QuartEaseOut, 0.5f, 0.9375f},
        {Easing::QuintEaseIn, 0.5f, 0.03125f},
        {Easing::CircEaseOut, 0.4f, 0.8f},
        {Easing::SineEaseOut, 1 / 3.0f, 0.5f},
        {Easing::SineEaseInOut, 1 / 6.0f, 0.25f},
        {Easing::ElasticEaseOut, 0.15f, 1.35355f},
        {Easing::ElasticEaseInOut, 0.6125f, 1.10511f},
        {Easing::BounceEaseOut, 1 / 2.75f, 1},
        {Easing::BounceEaseOut, 1.5f / 2.75f, 0.75f},
        {Easing::BounceEaseOut, 2.25f / 2.75f, 0.9375f},
        {Easing::BackEaseOut, 0.58f, 1.1f},
        {Easing::BackEaseIn, 0.42f, -0.1f},
        {Easing::BackEaseInOut, 0.25f, -0.09968f},
    };
    // QuadEaseOut at half time gives 1 - 0.5 * 0.5 = 0.75. Elastic and Back curves may leave the
    // range from 0 to 1.
    for (const auto& [easing, fraction, expected] : cases) {
        EXPECT_NEAR(At(easing, fraction), expected, 1e-4f) << static_cast<int>(easing) << " at " << fraction;
    }
}

TEST(Interpolation, ANumberThatIsNoEasingGivesZero) {
    EXPECT_EQ(Interpolation::Interpol(static_cast<Easing>(41), 1, 5, 5, 2), 0);
    EXPECT_EQ(Interpolation::Interpol(static_cast<Easing>(-1), 1, 5, 5, 2), 0);
}

}  // namespace
}  // namespace engine
