// What the whole program costs, with the dummy drivers for window and sound.
// The aims: the title's first picture within 250 ms, a still screen and the drifting title below 15 % of a core, the
// first level with its glow below 5 %, a hidden window next to nothing. The window has 1920 x 1080 pixels.

#include <SDL2/SDL.h>
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>
#include <ctime>
#include <thread>

#include "engine/app/Application.h"
#include "engine/app/Program.h"
#include "engine/graphics/Display.h"
#include "engine/support/TestBench.h"
#include "engine/tasks/Waits.h"
#include "shell/developer/LevelShortcut.h"
#include "shell/root/StartGame.h"
#include "shell/support/GameProcess.h"

namespace {

using namespace engine;

enum class Shown { Yes, No };

// Until the process says so. Its end is left out: that waits for the sharp pictures which the background has begun.
void ProcessToFirstPicture(benchmark::State& state) {
    constexpr std::chrono::seconds kPatience{10};
    const test::TestBench bench;
    for ([[maybe_unused]] auto start : state) {
        const auto began = std::chrono::steady_clock::now();
        const auto passed = [&] { return std::chrono::duration<double>(std::chrono::steady_clock::now() - began); };
        test::GameProcess game{bench.UserFolder(), {"--size", "1920x1080", "--frames", "1", "--verbose"}};
        while (game.Output().find("The first frame is shown") == std::string::npos && passed() < kPatience) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        state.SetIterationTime(passed().count());
        if (game.AwaitExitCode() != 0) state.SkipWithError(game.Output().c_str());
    }
}

// As the desktop would. The event that the window was shown still waits in the queue, and names it.
void HideTheNewWindow() {
    SDL_Event shown{};
    SDL_PeepEvents(&shown, 1, SDL_PEEKEVENT, SDL_WINDOWEVENT, SDL_WINDOWEVENT);
    SDL_HideWindow(SDL_GetWindowFromID(shown.window.windowID));
}

// Counts all threads, and so the music too.
Task<> MeasureLoadAndQuit(benchmark::State* state, Shown shown) {
    constexpr float kSecondsToComeToRest = 8;  // A glow takes that long to fade in.
    constexpr float kSecondsMeasured = 4;
    co_await Delay(kSecondsToComeToRest);

    const auto began = std::chrono::steady_clock::now();
    const std::clock_t usedBefore = std::clock();
    co_await Delay(kSecondsMeasured);
    const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - began;
    const double used = static_cast<double>(std::clock() - usedBefore) / CLOCKS_PER_SEC;

    state->counters["% of a core"] = 100 * used / passed.count();
    if (Display::IsVisible() != (shown == Shown::Yes)) state->SkipWithError("The window is not as it was asked to be");
    Application::Quit();
}

// The program's own loop at its own pace, with nobody playing. Only the counter says something, not the time.
void LeftAlone(benchmark::State& state, void (*startGame)(), Shown shown) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const Program program{.firstScene = "ScMenuLevel", .start = [&](const std::string&) {
                              startGame();
                              if (shown == Shown::No) HideTheNewWindow();
                              MeasureLoadAndQuit(&state, shown);
                          }};
    for ([[maybe_unused]] auto run : state) {
        const test::TestBench bench;
        const char* const words[] = {"duzavur", "--size", "1920x1080", "--data", bench.UserFolder().c_str()};
        if (Run(program, std::size(words), words) != 0) state.SkipWithError("The game did not run");
    }
}

void OnTheTitle() {
    shell::StartGame("Intro");
}

void InTheMenu() {
    shell::StartGame("ScMenuLevel");
}

void OnTheFirstLevel() {
    shell::LevelShortcut::Parse("1-1").Start();
}

void OnABusyLevel() {
    shell::LevelShortcut::Parse("9-12").Start();
}

void Once(benchmark::internal::Benchmark* benchmark) {
    benchmark->Iterations(1)->Unit(benchmark::kSecond);
}

BENCHMARK(ProcessToFirstPicture)->Unit(benchmark::kMillisecond)->UseManualTime()->MinTime(2);
BENCHMARK_CAPTURE(LeftAlone, Title, OnTheTitle, Shown::Yes)->Apply(Once);
BENCHMARK_CAPTURE(LeftAlone, Menu, InTheMenu, Shown::Yes)->Apply(Once);
BENCHMARK_CAPTURE(LeftAlone, FirstLevel, OnTheFirstLevel, Shown::Yes)->Apply(Once);
BENCHMARK_CAPTURE(LeftAlone, Level, OnABusyLevel, Shown::Yes)->Apply(Once);
BENCHMARK_CAPTURE(LeftAlone, HiddenWindow, InTheMenu, Shown::No)->Apply(Once);

}  // namespace
