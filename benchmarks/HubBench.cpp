// The family hub in a window of 1920 x 1080 with the dummy driver.
// The aim: below 6 ms a frame while the launchpad's reel moves and a season plays.

#include <benchmark/benchmark.h>

#include <cstdlib>

#include "engine/core/Time.h"
#include "engine/graphics/Display.h"
#include "hub/support/HubProgram.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace {

using namespace engine;

class Launchpad : public test::HubProgram {
public:
    explicit Launchpad(Servers servers) : HubProgram(servers) {
        setenv("SDL_VIDEODRIVER", "dummy", 1);
        Display::Open({.width = 1920, .height = 1080});
        Start();
        Reaches("OnboardingProfile");
        Await(Manager().ProfileManager->SynchronizedCreate("Ada", {}));
        Scenes::Load("TovariFamilyLaunchpad");
        RunFor(5);
    }
};

// From app to app by the arrow keys, as fast as the reel takes them.
void Travel(benchmark::State& state, test::HubProgram::Servers servers) {
    Launchpad hub(servers);
    for ([[maybe_unused]] auto frame : state) {
        if (Time::FrameCount() % 60 == 0) hub.PressKey(Key::Right);
        hub.RunFrames();
    }
}

void LaunchpadReelMoves(benchmark::State& state) {
    Travel(state, test::HubProgram::Servers::Offline);
}
BENCHMARK(LaunchpadReelMoves)->Unit(benchmark::kMillisecond);

void LaunchpadReelMovesInSnow(benchmark::State& state) {
    Travel(state, test::HubProgram::Servers::Family);
}
BENCHMARK(LaunchpadReelMovesInSnow)->Unit(benchmark::kMillisecond);

void LaunchpadRestsInSnow(benchmark::State& state) {
    Launchpad hub(test::HubProgram::Servers::Family);
    for ([[maybe_unused]] auto frame : state) hub.RunFrames();
}
BENCHMARK(LaunchpadRestsInSnow)->Unit(benchmark::kMillisecond);

}  // namespace
