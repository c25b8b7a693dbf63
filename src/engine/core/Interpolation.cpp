#include "engine/core/Interpolation.h"

#include <array>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

// Every curve here runs from (0, 0) to (1, 1).
using Curve = double (*)(double);

constexpr double kPi = std::numbers::pi;
constexpr double kElasticPeriod = 0.3;
constexpr double kBackOvershoot = 1.70158;

template <int Exponent>
double PowerIn(double u) {
    return std::pow(u, Exponent);
}

double ExpoIn(double u) {
    return u == 0 ? 0 : std::exp2(10 * (u - 1));
}

double CircIn(double u) {
    return 1 - std::sqrt(1 - u * u);
}

double SineIn(double u) {
    return 1 - std::cos(u * kPi / 2);
}

double Spring(double u, double period) {
    return -std::exp2(10 * (u - 1)) * std::sin((u - 1 - period / 4) * 2 * kPi / period);
}

double ElasticIn(double u) {
    return Spring(u, kElasticPeriod);
}

double SlowElasticIn(double u) {
    return Spring(u, kElasticPeriod * 1.5);
}

double BounceIn(double u) {
    const auto arc = [fall = 1 - u](double middle, double lowest) {
        const double fromMiddle = fall - middle / 2.75;
        return 1 - (7.5625 * fromMiddle * fromMiddle + lowest);
    };
    const double position = (1 - u) * 2.75;
    if (position < 1) return arc(0, 0);
    if (position < 2) return arc(1.5, 0.75);
    if (position < 2.5) return arc(2.25, 0.9375);
    return arc(2.625, 0.984375);
}

double RunUp(double u, double overshoot) {
    return u * u * ((overshoot + 1) * u - overshoot);
}

double BackIn(double u) {
    return RunUp(u, kBackOvershoot);
}

double WideBackIn(double u) {
    return RunUp(u, kBackOvershoot * 1.525);
}

double SineOut(double u) {
    return std::sin(u * kPi / 2);
}

// The four variants of a family all derive from its "In" curve.
struct Family {
    Curve in;
    Curve firstHalfOfInOut = in;
};

// In the order of `Easing`. Sine's "InOut" is the odd one out: it rests in the middle.
constexpr std::array kFamilies{
    Family{PowerIn<2>},      Family{ExpoIn},
    Family{PowerIn<3>},      Family{PowerIn<4>},
    Family{PowerIn<5>},      Family{CircIn},
    Family{SineIn, SineOut}, Family{ElasticIn, SlowElasticIn},
    Family{BounceIn},        Family{BackIn, WideBackIn},
};

enum class Variant { Out, In, InOut, OutIn, Count };
constexpr int kVariantCount = static_cast<int>(Variant::Count);

double Mirrored(Curve curve, double u) {
    return 1 - curve(1 - u);
}

double Evaluate(const Family& family, Variant variant, double u) {
    const bool firstHalf = u < 0.5;
    switch (variant) {
    case Variant::Out: return Mirrored(family.in, u);
    case Variant::In: return family.in(u);
    case Variant::InOut:
        return (firstHalf ? family.firstHalfOfInOut(2 * u) : 1 + Mirrored(family.firstHalfOfInOut, 2 * u - 1)) / 2;
    default: return (firstHalf ? Mirrored(family.in, 2 * u) : 1 + family.in(2 * u - 1)) / 2;
    }
}

}  // namespace

float Interpolation::Interpol(Easing easing, float time, float start, float change, float duration) {
    if (easing < Easing::Linear || easing > Easing::BackEaseOutIn) return 0;
    // Said outright, because a spring only comes close to its end and a duration may be 0.
    if (time == duration) return start + change;
    if (easing == Easing::Linear) return change * time / duration + start;

    const int index = static_cast<int>(easing) - 1;
    const Family& family = kFamilies[static_cast<std::size_t>(index / kVariantCount)];
    const auto variant = static_cast<Variant>(index % kVariantCount);
    return start + change * static_cast<float>(Evaluate(family, variant, time / duration));
}

}  // namespace engine
