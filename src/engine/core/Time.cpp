#include "engine/core/Time.h"

#include <algorithm>
#include <cstdint>

#include "engine/core/ScopeExit.h"
#include "engine/core/StaticReset.h"

namespace engine {
namespace {

constexpr double kStep = 1.0 / 60;
// Sixty frames of 1/60 s must make sixty steps, whichever way their sum was rounded.
constexpr double kRoundingSlack = 1e-6;

struct Clocks {
    double frameTime = 0;
    double frameLength = 0;
    double realTime = 0;
    std::int64_t fixedSteps = 0;
    int frames = 0;
    bool inFixedStep = false;
    std::chrono::system_clock::time_point date = std::chrono::system_clock::now();
} clocks;

const StaticReset reset{[] { clocks = {}; }};

}  // namespace

float Time::Now() {
    return clocks.inFixedStep ? FixedTime() : static_cast<float>(clocks.frameTime);
}

float Time::DeltaTime() {
    return clocks.inFixedStep ? kFixedStep : static_cast<float>(clocks.frameLength);
}

float Time::FixedTime() {
    return static_cast<float>(clocks.fixedSteps * kStep);
}

float Time::RealTime() {
    return static_cast<float>(clocks.realTime);
}

int Time::FrameCount() {
    return clocks.frames;
}

std::chrono::system_clock::time_point Time::UtcNow() {
    return clocks.date;
}

void Time::BeginFrame(double elapsed) {
    clocks.frameLength = std::min(elapsed, kMostFixedStepsPerFrame * kStep);
    clocks.frameTime += clocks.frameLength;
    clocks.realTime += elapsed;
    clocks.date += std::chrono::round<std::chrono::system_clock::duration>(std::chrono::duration<double>(elapsed));
    ++clocks.frames;
}

void Time::RunFixedSteps(const std::function<void()>& step) {
    clocks.inFixedStep = true;
    const ScopeExit leave{[] { clocks.inFixedStep = false; }};
    while ((clocks.fixedSteps + 1) * kStep <= clocks.frameTime + kRoundingSlack) {
        ++clocks.fixedSteps;
        step();
    }
}

void Time::SetUtcNow(std::chrono::system_clock::time_point now) {
    clocks.date = now;
}

}  // namespace engine
