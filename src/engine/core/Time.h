#pragma once

#include <chrono>
#include <functional>

namespace engine {

// The clocks, in seconds since the program began. All stand still within a frame, so times can be compared for
// equality. The loop moves them; a test without a loop does the same with BeginFrame and RunFixedSteps.
class Time {
public:
    static constexpr float kFixedStep = 1.0f / 60;
    static constexpr int kMostFixedStepsPerFrame = 6;

    // The frame clock. Inside a fixed step it reads as the fixed clock.
    static float Now();
    // The length of this frame, or of the fixed step inside one.
    static float DeltaTime();
    static float FixedTime();
    static float FixedDeltaTime() { return kFixedStep; }
    // Also counts the time that the other clocks dropped when frames came too slowly.
    static float RealTime();
    static int FrameCount();
    // The date at the start of the frame.
    static std::chrono::system_clock::time_point UtcNow();

    // Starts a frame, `elapsed` seconds after the last. What a few fixed steps cannot cover is dropped.
    static void BeginFrame(double elapsed);
    // Calls `step` once for each fixed step that is due.
    static void RunFixedSteps(const std::function<void()>& step);
    static void SetUtcNow(std::chrono::system_clock::time_point now);
};

}  // namespace engine
