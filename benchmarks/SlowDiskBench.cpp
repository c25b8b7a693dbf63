// Saves on a slow disk, where each flush takes 50 ms longer, in a window of 1366 x 768 with the dummy drivers.
// The aims: few flushes, and no frame over 30 ms in which something moves. Only the counters say something, not the
// time.

#include <benchmark/benchmark.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdlib>
#include <ctime>
#include <thread>
#include <utility>

#include "engine/graphics/Screen.h"
#include "engine/graphics/paint/Painter.h"
#include "framework/settings/Deployment.h"
#include "hub/support/HubProgram.h"
#include "shell/support/MenuApp.h"
#include "shell/support/PlayTable.h"

namespace {

using Clock = std::chrono::steady_clock;
using Milliseconds = std::chrono::duration<double, std::milli>;

// Only for the benchmarks of this file.
std::atomic<bool> isDiskSlow;
std::atomic<int> flushes;
thread_local Milliseconds flushTime;

}  // namespace

// The linker takes this one for the system's.
extern "C" int fsync(int descriptor) {
    const auto began = Clock::now();
    if (isDiskSlow) std::this_thread::sleep_for(std::chrono::milliseconds(50));
    const auto outcome = static_cast<int>(syscall(SYS_fsync, descriptor));
    ++flushes;
    flushTime += Clock::now() - began;
    return outcome;
}

namespace {

using namespace engine;

constexpr test::BenchSettings kWindow{.width = 1366, .height = 768};

// What this thread has worked, and waited for the disk. On a busy machine that says more than the time.
Milliseconds Effort() {
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return std::chrono::seconds(used.tv_sec) + std::chrono::nanoseconds(used.tv_nsec) + flushTime;
}

// Measures each frame, and looks whether it lies in the midst of a movement: the picture before it and its own both
// differ from the one before them. Where a scene takes the place of another, nothing goes on moving.
class MotionWatch {
public:
    explicit MotionWatch(test::TestBench& bench) {
        setenv("SDL_VIDEODRIVER", "dummy", 1);
        Display::Open({.width = kWindow.width, .height = kWindow.height});
        bench.AddHooks({.update = [this] { Lap(); }});
        isDiskSlow = true;
        flushes = 0;
    }
    MotionWatch(const MotionWatch&) = delete;
    ~MotionWatch() { isDiskSlow = false; }

    void Report(benchmark::State& state) const {
        state.counters["flushes"] = flushes.load();
        state.counters["worst ms"] = m_Worst.count();
        state.counters["worst moving ms"] = m_WorstMoving.count();
    }

private:
    void Lap() {
        const Milliseconds frame = Effort() - m_Before;
        const bool hadChanged = std::exchange(m_HasChanged, ShowsAnotherPicture());
        const std::string before = std::exchange(m_Scene, Scenes::Active().Name());
        m_Worst = std::max(m_Worst, frame);
        // The first picture is the end of a start.
        const bool isMoving = hadChanged && m_HasChanged && m_Scene == before && ++m_MovingFrames > 1;
        if (isMoving) m_WorstMoving = std::max(m_WorstMoving, frame);
        std::this_thread::sleep_until(m_Began + std::chrono::microseconds(16'667));
        m_Began = Clock::now();
        m_Before = Effort();
    }

    // A painter of its own takes no work off the display's.
    bool ShowsAnotherPicture() {
        const Image before = m_Painter.Canvas();
        m_Painter.Paint(Display::LastFrame(), RasterSize::Nearest(Screen::WindowSize()), Sharpness::AtOnce);
        return m_Painter.Canvas() != before;
    }

    Painter m_Painter;
    std::string m_Scene;
    bool m_HasChanged = false;
    int m_MovingFrames = 0;
    Clock::time_point m_Began = Clock::now();
    Milliseconds m_Before = Effort();
    Milliseconds m_Worst{};
    Milliseconds m_WorstMoving{};
};

void Win(benchmark::State& state) {
    for ([[maybe_unused]] auto win : state) {
        test::MenuApp app(kWindow);
        test::PlayTable table{app};
        table.Open(shell::LevelShortcut::Parse("1-1"));
        const MotionWatch watch(app);
        table.Tap("0");
        table.AwaitPopup();
        table.PressPlayButton();
        app.RunFor(2);
        watch.Report(state);
    }
}

// On a new computer, until the game begins.
void StartAtSchool(benchmark::State& state) {
    for ([[maybe_unused]] auto start : state) {
        test::MenuApp app(kWindow);
        const MotionWatch watch(app);
        framework::Deployment::Use(R"({"AppContextScriptableInstaller": {"serviceLayer": "school"}})");
        app.Start("");
        app.JoinAClass();
        app.Tap("Buttons/Play");
        app.ArriveIn("IntroLevel1");
        watch.Report(state);
    }
}

// The same for a family, with its servers.
void FamilyToItsApps(benchmark::State& state) {
    for ([[maybe_unused]] auto start : state) {
        test::HubProgram hub(test::HubProgram::Servers::Family);
        const MotionWatch watch(hub);
        const auto arriveIn = [&](const std::string& scene) {
            if (!hub.Reaches(scene)) state.SkipWithError(("The family has not reached " + scene).c_str());
            hub.RunFor(1);
        };
        hub.Start();
        arriveIn("OnboardingProfile");
        hub.Tap("Next");
        arriveIn("TovariFamilyIslandsOverview");
        hub.Tap("Play");
        arriveIn("TovariFamilyLaunchpad");
        hub.RunFor(2);
        watch.Report(state);
    }
}

void Once(benchmark::internal::Benchmark* benchmark) {
    benchmark->Iterations(1)->Unit(benchmark::kSecond);
}

BENCHMARK(Win)->Name("SlowDisk/Win")->Apply(Once);
BENCHMARK(StartAtSchool)->Name("SlowDisk/StartAtSchool")->Apply(Once);
BENCHMARK(FamilyToItsApps)->Name("SlowDisk/FamilyToItsApps")->Apply(Once);

}  // namespace
