// What the whole program costs, with the dummy drivers for window and sound. The window has 1920 x 1080 pixels.
// The aims: the first picture of the game within 250 ms, and that of each world around it within 400 ms.
// Left alone, what moves stays below 15 % of a core, what is still below 2 %, and a hidden window next to nothing.

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <chrono>
#include <functional>
#include <future>
#include <thread>

#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "shell/support/GameProcess.h"
#include "shell/support/Journey.h"
#include "standin/FamilyStandIn.h"

namespace {

using Clock = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

bool Await(const std::function<bool()>& condition, Seconds patience) {
    for (const auto began = Clock::now(); !condition();) {
        if (Clock::now() - began > patience) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

// Until the process says so. Its end is left out: that waits for the sharp pictures which the background has begun.
// On a busy machine its own work says more than the time.
void ProcessToFirstPicture(benchmark::State& state, const char* host) {
    const test::TestBench bench;
    Seconds work{};
    for ([[maybe_unused]] auto start : state) {
        const auto began = Clock::now();
        test::GameProcess game{bench.UserFolder(),
                               {"--host", host, "--offline", "--size", "1920x1080", "--frames", "1", "--verbose"}};
        Await([&] { return engine::Contains(game.Output(), "The first frame is shown"); }, Seconds(10));
        state.SetIterationTime(Seconds(Clock::now() - began).count());
        work += game.ProcessorTime();
        if (game.AwaitExitCode() != 0) state.SkipWithError(game.Output().c_str());
    }
    state.counters["work ms"] = benchmark::Counter(1000 * work.count(), benchmark::Counter::kAvgIterations);
}

// A screen on which somebody may put the device down.
struct Screen {
    const char* name;
    double aim;  // In % of a core.
    const char* options;
    const char* way;  // As a finger's script.
    const char* rest = "wait 999";
};

constexpr double kStill = 2;
constexpr double kMoves = 15;
constexpr double kHidden = 1;

constexpr Screen kScreens[] = {
    {"Title", kMoves, "", "reach Intro"},
    {"Options", kStill, "--scene ScOption", "reach ScOption"},
    {"Chapters", kMoves, "--scene ScMenuChap", "reach ScMenuChap"},
    {"Levels", kStill, "--scene ScMenuLevel", "reach ScMenuLevel"},
    {"HiddenWindow", kHidden, "--scene ScMenuLevel", "reach ScMenuLevel", "minimise 999"},
    {"FirstLevel", kMoves, "--level 1-1", "reach MathPlay"},
    {"BusyLevel", kMoves, "--level 9-12", "reach MathPlay"},
    {"Victory", kMoves, "--scene ScVictory", "reach ScVictory"},

    {"SchoolLogin", kStill, "--host school", "see Student"},
    {"SchoolClassCode", kStill, "--host school", "see Student; wait 1; tap Student; see JoinClass"},
    {"SchoolMainMenu", kMoves, "--host school", "see Teacher; wait 1; tap Teacher; reach MainMenu"},
    {"SchoolProfiles", kStill, "--host school --scene ProfileManagement", "reach ProfileManagement"},
    {"SchoolTitle", kMoves, "--host school",
     "see Student; wait 1; tap Student; see JoinClass; wait 2; type OTTER; tap Validate; see AvatarSelection; wait 2;"
     "tap AvatarSelection/Validate; reach Intro; see MenuButton"},

    {"FamilyOnboarding", kMoves, "--host family", "reach OnboardingProfile"},
    {"FamilyIslands", kMoves, "--host family --scene TovariFamilyIslandsOverview", "reach TovariFamilyIslandsOverview"},
    {"FamilyLaunchpad", kStill, "--host family --scene TovariFamilyLaunchpad", "reach TovariFamilyLaunchpad"},
    {"FamilyLaunchpadInSeason", kMoves, "--host family --online --scene TovariFamilyLaunchpad",
     "reach TovariFamilyLaunchpad"},
    {"FamilyWhoPlays", kStill, "--scene GameProfileManagementTest", "reach GameProfileManagementTest"},
    {"FamilyFirstChild", kStill, "--host family --scene TovariFamilyGameMenu", "see Year; wait 1; type 1980; see List"},
    {"FamilySettings", kMoves, "--host family --scene TovariSettingsPage", "reach TovariSettingsPage"},
    {"FamilyAppsHub", kMoves, "--host family --scene TovariFamilyAppsHub", "reach TovariFamilyAppsHub"},
    {"FamilyAfterTheFilm", kMoves, "--host family --scene TovariFamilyVideo",
     "reach TovariFamilyVideo; reach TovariFamilyIslandsOverview 60"},
    {"FamilyTitle", kMoves, "--host family",
     "reach OnboardingProfile; wait 1; tap Next; reach TovariFamilyIslandsOverview; wait 1; tap Play;"
     "reach TovariFamilyLaunchpad; wait 1; tap Play; reach Intro"},
};

// In % of a core, once the screen has come to rest. All threads count, and so the music too.
double LoadOf(const Screen& screen, const std::filesystem::path& deployment, const std::filesystem::path& folder) {
    constexpr Seconds kPatience{120};
    constexpr int kSecondsToComeToRest = 8;  // A glow takes that long to fade in.
    constexpr Seconds kToSaveThePicture{1};
    constexpr Seconds kMeasured{4};
    create_directories(folder);
    const std::string picture = folder / "rest.png";
    std::vector<std::string> options = engine::Split(screen.options, ' ');
    std::erase(options, "");
    const bool isOnline = std::ranges::count(options, "--online") > 0;
    if (isOnline) options.insert(options.end(), {"--deployment", deployment});
    options.insert(options.end(),
                   {isOnline ? "--online" : "--offline", "--size", "1920x1080", "--finger",
                    fmt::format("{}; wait {}; shot {}; {}", screen.way, kSecondsToComeToRest, picture, screen.rest)});
    const test::GameProcess game(folder, options);
    if (!Await([&] { return std::filesystem::exists(picture); }, kPatience)) throw engine::Error(game.Output());

    std::this_thread::sleep_for(kToSaveThePicture);
    const auto began = Clock::now();
    const Seconds usedBefore = game.ProcessorTime();
    std::this_thread::sleep_for(kMeasured);
    return 100 * (game.ProcessorTime() - usedBefore) / Seconds(Clock::now() - began);
}

// All at the same time, each in a process of its own: one after the other would take five minutes.
std::vector<std::future<double>> LoadsOfAll() {
    test::Journey family("family");
    family.world.Add<standin::FamilyStandIn>();
    family.Serve();
    const std::filesystem::path folder = family.bench.UserFolder();
    std::vector<std::future<double>> loads;
    for (const Screen& screen : kScreens) {
        loads.push_back(
            std::async(std::launch::async, LoadOf, screen, folder / "deployment.json", folder / screen.name));
    }
    for (const auto& load : loads) load.wait();
    return loads;
}

// Only the counters say something, not the time.
void LeftAlone(benchmark::State& state, const Screen& screen) {
    static std::vector<std::future<double>> loads = LoadsOfAll();
    for ([[maybe_unused]] auto look : state) {
        try {
            state.counters["% of a core"] = loads.at(&screen - kScreens).get();
            state.counters["aim"] = screen.aim;
        } catch (const engine::Error& error) {
            state.SkipWithError(error.what());
        }
    }
}

const bool registered = [] {
    for (const Screen& screen : kScreens) {
        benchmark::RegisterBenchmark(fmt::format("LeftAlone/{}", screen.name).c_str(), LeftAlone, std::cref(screen))
            ->Iterations(1);
    }
    return true;
}();

void SomeStarts(benchmark::internal::Benchmark* benchmark) {
    benchmark->Unit(benchmark::kMillisecond)->UseManualTime()->MinTime(2);
}

BENCHMARK_CAPTURE(ProcessToFirstPicture, Game, "default")->Apply(SomeStarts);
BENCHMARK_CAPTURE(ProcessToFirstPicture, School, "school")->Apply(SomeStarts);
BENCHMARK_CAPTURE(ProcessToFirstPicture, Family, "family")->Apply(SomeStarts);

}  // namespace
