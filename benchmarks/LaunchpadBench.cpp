// The hub's launchpad in a window of 1920 x 1080 with the dummy driver: its reel moves all the time, while it snows.
// The aim: below 6 ms a frame.

#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/graphics/Display.h"
#include "engine/media/MovingPicture.h"
#include "hub/screens/launchpad/LaunchpadAppReel.h"
#include "hub/support/HubProgram.h"

namespace {

using namespace engine;
using Clock = std::chrono::steady_clock;

void LaunchpadMoves(benchmark::State& state) {
    test::HubProgram hub(test::HubProgram::Servers::Family);
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    Display::Open({.width = 1920, .height = 1080});
    hub.Start();
    hub.Reaches("OnboardingProfile");
    Scenes::Load("TovariFamilyLaunchpad");
    const bool snows = hub.RunUntil([] {
        const auto* const season = Scenes::FindComponent<MovingPicture>();
        return season && season->IsPlaying();
    });
    if (!snows) return state.SkipWithError("There is no season");
    auto& reel = *Scenes::FindComponent<hub::LaunchpadAppReel>();
    // Once round, until each island has been drawn.
    for (int frame = 0; frame < 300; ++frame) {
        reel.Right();
        hub.RunFrames();
    }
    for ([[maybe_unused]] auto frame : state) {
        const auto begin = Clock::now();
        reel.Right();
        hub.RunFrames();
        state.SetIterationTime(std::chrono::duration<double>(Clock::now() - begin).count());
        // As in the program: meanwhile the next flakes are drawn in the background.
        std::this_thread::sleep_until(begin + std::chrono::microseconds(16'667));
    }
}
BENCHMARK(LaunchpadMoves)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
