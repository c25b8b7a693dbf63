#pragma once

namespace engine {

// The shape of a movement: "Out" slows towards its end, "In" gathers speed.
// clang-format off
enum class Easing {
    Linear,
    QuadEaseOut,    QuadEaseIn,    QuadEaseInOut,    QuadEaseOutIn,
    ExpoEaseOut,    ExpoEaseIn,    ExpoEaseInOut,    ExpoEaseOutIn,
    CubicEaseOut,   CubicEaseIn,   CubicEaseInOut,   CubicEaseOutIn,
    QuartEaseOut,   QuartEaseIn,   QuartEaseInOut,   QuartEaseOutIn,
    QuintEaseOut,   QuintEaseIn,   QuintEaseInOut,   QuintEaseOutIn,
    CircEaseOut,    CircEaseIn,    CircEaseInOut,    CircEaseOutIn,
    SineEaseOut,    SineEaseIn,    SineEaseInOut,    SineEaseOutIn,
    ElasticEaseOut, ElasticEaseIn, ElasticEaseInOut, ElasticEaseOutIn,
    BounceEaseOut,  BounceEaseIn,  BounceEaseInOut,  BounceEaseOutIn,
    BackEaseOut,    BackEaseIn,    BackEaseInOut,    BackEaseOutIn,
};
// clang-format on

// Evaluates the easing curves that make movements feel alive.
// Time is not clamped: the caller stops at the duration.
// Elastic and Back curves overshoot their ends on purpose.
class Interpolation {
public:
    // Runs from `start` at time 0 to `start + change` at `duration`. A value that is no easing gives 0.
    static float Interpol(Easing easing, float time, float start, float change, float duration);
};

}  // namespace engine
