// What a child would feel, in a window of 1920 x 1080 with the dummy drivers. Each benchmark names its aim.

#include <benchmark/benchmark.h>
#include <fmt/core.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <fstream>
#include <span>
#include <thread>

#include "engine/core/Json.h"
#include "engine/core/Strings.h"
#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "engine/imgui/GUI.h"
#include "framework/settings/Deployment.h"
#include "hub/core/TovariFamilyManager.h"
#include "shell/support/MenuApp.h"
#include "shell/support/SolutionPlayer.h"

namespace {

using namespace engine;
using Clock = std::chrono::steady_clock;
using Milliseconds = std::chrono::duration<double, std::milli>;

constexpr test::BenchSettings kWindow{.width = 1920, .height = 1080};
constexpr Vector2 kFirstLevel{340, 200};

void OpenWindow() {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    Display::Open({.width = kWindow.width, .height = kWindow.height});
}

Milliseconds WorkOfThisThread() {
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return std::chrono::seconds(used.tv_sec) + std::chrono::nanoseconds(used.tv_nsec);
}

// Times each frame of a bench, and sleeps between them as the program does: the background needs its real time.
class FrameWatch {
public:
    explicit FrameWatch(test::TestBench& bench) {
        bench.AddHooks({.update = [this] { Lap(); }});
    }

    // The first picture ends the start, which has an aim of its own; the time between pictures counts from there.
    void Report(benchmark::State& state) const {
        const std::span later = std::span(m_Frames).subspan(1);
        state.counters["first ms"] = m_Frames.front().count();
        state.counters["frames"] = static_cast<double>(m_Frames.size());
        state.counters["over 16 ms"] = static_cast<double>(std::ranges::count_if(later, IsLate));
        state.counters["over 50 ms"] = static_cast<double>(std::ranges::count_if(later, IsAHitch));
        state.counters["worst ms"] = std::ranges::max(later).count();
        // Without the waiting for a core or for the crew: what a busy machine can still tell.
        const std::span work = std::span(m_Work).subspan(1);
        state.counters["work over 16 ms"] = static_cast<double>(std::ranges::count_if(work, IsLate));
        state.counters["worst work ms"] = std::ranges::max(work).count();
    }

private:
    static bool IsLate(Milliseconds frame) { return frame.count() > 16; }
    static bool IsAHitch(Milliseconds frame) { return frame.count() > 50; }

    void Lap() {
        if (m_Began) {
            m_Frames.emplace_back(Clock::now() - *m_Began);
            m_Work.push_back(WorkOfThisThread() - m_WorkBefore);
            std::this_thread::sleep_until(*m_Began + std::chrono::microseconds(16'667));
        }
        m_Began = Clock::now();
        m_WorkBefore = WorkOfThisThread();
    }

    std::optional<Clock::time_point> m_Began;
    std::vector<Milliseconds> m_Frames;
    Milliseconds m_WorkBefore{};
    std::vector<Milliseconds> m_Work;
};

void ArriveIn(const std::string& scene, test::TestApp& app, benchmark::State& state) {
    if (!app.RunUntilScene(scene)) state.SkipWithError(("The finger has not reached " + scene).c_str());
    app.RunFor(1.5f);
}

// SmoothRoundTheTitle sits through it.
void SkipTheOpening(test::TestApp& app, benchmark::State& state) {
    ArriveIn("IntroLevel1", app, state);
    app.RunUntil([&] { return app.Drawn().HasPicture("BtnSuivant"); });
    app.Tap(app.Drawn().Pictures("BtnSuivant").at(0).Center());
    ArriveIn("MathPlay", app, state);
}

// The aim: no frame over 16 ms, and none over 50 ms where the scene changes.
void SmoothRoundTheTitle(benchmark::State& state) {
    for ([[maybe_unused]] auto journey : state) {
        test::TestApp app(kWindow);
        OpenWindow();
        FrameWatch watch(app);
        const auto escapeToTheTitle = [&] {
            app.PressKey(Key::Escape);
            ArriveIn("Intro", app, state);
        };

        app.Start("Intro");
        ArriveIn("Intro", app, state);
        escapeToTheTitle();  // The question comes,
        escapeToTheTitle();  // and goes.
        app.Tap(app.Drawn().Pictures("btnOptions").at(0).Center());
        ArriveIn("ScOption", app, state);
        escapeToTheTitle();
        app.Tap("Extras");
        app.RunFor(1);
        app.Tap("About");
        app.Press({960, 600});  // On the gate.
        app.RunFor(3.2f);
        app.Release();
        ArriveIn("ScAbout", app, state);
        escapeToTheTitle();
        app.Tap("Play");
        ArriveIn("MathPlay", app, state);
        watch.Report(state);
    }
}

// The aim: no frame over 16 ms. Only the counters say something, not the time.
void SmoothFromStartToWin(benchmark::State& state) {
    constexpr Vector2 kBackButton{60, 60};
    for ([[maybe_unused]] auto journey : state) {
        test::TestApp app(kWindow);
        OpenWindow();
        FrameWatch watch(app);
        const auto arriveIn = [&](const std::string& scene) { ArriveIn(scene, app, state); };

        app.Start("Intro");
        arriveIn("Intro");
        app.Tap("Play");
        SkipTheOpening(app, state);  // A new player is taken straight to the first level.
        app.Tap(kBackButton);
        arriveIn("ScMenuLevel");
        app.Tap(kBackButton);
        arriveIn("ScMenuChap");
        app.Tap(app.Drawn().Pictures("ile1").at(0).Center());
        arriveIn("ScMenuLevel");
        app.Tap(kFirstLevel);
        SkipTheOpening(app, state);

        test::PlayTable table{app};
        table.AwaitStart();
        table.Tap("0");
        table.AwaitPopup();
        table.PressPlayButton();
        app.RunFor(1);
        watch.Report(state);
    }
}

// The aim: no frame over 16 ms, and none over 50 ms where the scene changes.
void SmoothScreen(benchmark::State& state, const char* scene) {
    for ([[maybe_unused]] auto visit : state) {
        test::TestApp app(kWindow);
        OpenWindow();
        app.Start("Intro");
        app.RunFor(1);
        FrameWatch watch(app);
        app.RunFrames(2);
        Scenes::FindComponent<gui::Menu>()->LoadScene(scene);
        ArriveIn(scene, app, state);
        // What scrolls does so now, in either direction.
        if (std::string_view(scene).starts_with("ScMenu")) app.Drag({1500, 1000}, {900, 100});
        app.RunFor(2);
        watch.Report(state);
    }
}

enum class Motion { Zoom, Turn, CrossFade, Drift };

// The aim: below 4 ms.
void SmoothWholeScreen(benchmark::State& state, Motion motion) {
    test::TestBench bench(kWindow);
    OpenWindow();
    bench.AddHooks({.onGUI = [motion] {
        const Rect screen = Rect::At({}, Screen::Size());
        const float swing = Repeat(static_cast<float>(Time::FrameCount()) / 60, 1);
        const Texture* const table = Texture::Load("Images/fond/Fond1");
        const GUIScope scope;
        switch (motion) {
        case Motion::Zoom: return GUI::DrawTexture(Rect::Around(screen.Center(), screen.Size() * (1 + swing)), table);
        case Motion::Turn:
            GUI::RotateAroundPivot(1 + 20 * swing, screen.Center());
            return GUI::DrawTexture(Rect::Around(screen.Center(), screen.Size() * 1.6f), table);
        case Motion::CrossFade:
            GUI::DrawTexture(screen, table);
            GUI::SetColor(Color::White().WithAlpha(swing));
            return GUI::DrawTexture(screen, Texture::Load("Images/fond/Fond2"));
        case Motion::Drift:
            return GUI::DrawTexture({-3000 * swing, 0, 5625, screen.height},
                                    Texture::Load("Scenes/ScMenuChap/Fondall"));
        }
    }});
    bench.RunFrames(120);
    for ([[maybe_unused]] auto frame : state) bench.RunFrames();
}

double ResidentMegabytes() {
    std::ifstream status("/proc/self/status");
    double kilobytes = 0;
    for (std::string word; status >> word && word != "VmRSS:";) {
    }
    status >> kilobytes;
    return kilobytes / 1024;
}

// Of what was asked for, without what the allocator keeps for later: a leak shows here first.
double HeldMegabytes() {
    const struct mallinfo2 heap = mallinfo2();
    return static_cast<double>(heap.uordblks + heap.hblkhd) / (1 << 20);
}

constexpr const char* kIsAlone = "DUZAVUR_BENCHMARK_IS_ALONE";

// Has a new process run the benchmark of this name, and reports its megabytes.
void RunAlone(benchmark::State& state, std::string_view name) {
    const std::string command =
        fmt::format("{}=1 /proc/{}/exe --benchmark_filter={} --benchmark_format=json", kIsAlone, getpid(), name);
    for ([[maybe_unused]] auto run : state) {
        std::FILE* const output = popen(command.c_str(), "r");
        if (!output) return state.SkipWithError("No process could be started");
        const Json report = Json::parse(output, nullptr, false);
        if (pclose(output) != 0 || report.is_discarded()) return state.SkipWithError("Its process has failed");
        for (const auto& [key, value] : report.at("benchmarks").at(0).items()) {
            if (key.starts_with("MB")) state.counters[key] = value.get<double>();
        }
    }
}

// The aim: below 150 MB. It measures the whole process, which must not hold what other benchmarks have left.
void SmoothMemoryAfterFiftyLevels(benchmark::State& state) {
    if (!std::getenv(kIsAlone)) return RunAlone(state, __func__);
    constexpr int kLevelsOfAChapter = 5;
    test::BenchSettings hurried = kWindow;
    hurried.framesPerSecond = 15;
    for ([[maybe_unused]] auto session : state) {
        test::PlayTable table{"1-1", hurried};
        OpenWindow();
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        Audio::EnableOutput();
        double most = 0;
        // Some of every chapter, which brings more new pictures than the first fifty do.
        for (int level = 0; level < 50; ++level) {
            if (level % kLevelsOfAChapter == 0) table.Enter({.chapterIndex = level / kLevelsOfAChapter});
            table.StartWithoutTutorial(level % kLevelsOfAChapter);
            table.WatchSolution();
            play::InputInfoReader::m_SolutionTester = true;
            table.Bench().RunFor(5);
            play::InputInfoReader::m_SolutionTester = false;
            most = std::max(most, ResidentMegabytes());
        }
        state.counters["MB at the end"] = ResidentMegabytes();
        state.counters["MB at most"] = most;
    }
}

// How somebody enters a host's world, and goes from there into the game and back.
struct World {
    const char* name;
    void (*enter)(test::MenuApp& app);
    void (*playARound)(test::MenuApp& app);
};

void PlayALevel(test::MenuApp& app) {
    app.Tap("Buttons/Play");
    // A new player sees the opening, and then the first level; later the chapters come.
    app.RunUntil([&] { return app.SceneName() != "Intro"; });
    if (app.SceneName() == "ScMenuChap") {
        app.RunFor(1);
        app.TapPicture("ile1");
        app.ArriveIn("ScMenuLevel");
        app.Tap(kFirstLevel);
    }
    app.ArriveIn("IntroLevel1");
    app.EscapeTo("MathPlay");
    app.RunFor(5);
    app.EscapeTo("ScMenuLevel");
    app.EscapeTo("ScMenuChap");
    app.EscapeTo("Intro");
}

void EnterTheSchool(test::MenuApp& app) {
    app.JoinAClass();
}

void PlayARoundAtSchool(test::MenuApp& app) {
    PlayALevel(app);
    app.Tap("MenuButton");
    app.RunFor(0.5f);
    app.Tap("ChangeProfile");
    app.ArriveIn("ScLoginAccess");
    app.RunFor(1);
    app.Tap("WelcomeBack/Avatar");
    app.ArriveIn("Intro");
}

void EnterTheFamily(test::MenuApp& app) {
    app.ArriveIn("OnboardingProfile");
    app.Tap("Next");
    app.ArriveIn("TovariFamilyIslandsOverview");
}

void PlayARoundInTheFamily(test::MenuApp& app) {
    app.Tap("Play");
    app.ArriveIn("TovariFamilyLaunchpad");
    app.Tap("Play");
    app.ArriveIn("Intro");
    PlayALevel(app);
    hub::TovariFamilyManager::Instance()->GoToIslandsOverview();
    app.ArriveIn("TovariFamilyIslandsOverview");
}

// The aim: below 200 MB, and as much held after the last round as after the second, but for what the caches change.
void SmoothMemoryOverTwentyRounds(benchmark::State& state, const World& world) {
    if (!std::getenv(kIsAlone)) return RunAlone(state, fmt::format("{}/{}", __func__, world.name));
    test::BenchSettings hurried = kWindow;
    hurried.framesPerSecond = 15;
    for ([[maybe_unused]] auto day : state) {
        test::MenuApp app(hurried);
        OpenWindow();
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        Audio::EnableOutput();
        framework::Deployment::Use(
            fmt::format(R"({{"AppContextScriptableInstaller": {{"serviceLayer": "{}"}}}})", ToLower(world.name)));
        app.Start("");
        world.enter(app);
        for (int round = 1; round <= 20; ++round) {
            world.playARound(app);
            if (round != 2 && round != 10 && round != 20) continue;
            state.counters[fmt::format("MB after {}", round)] = ResidentMegabytes();
            state.counters[fmt::format("MB held after {}", round)] = HeldMegabytes();
        }
    }
}

void Once(benchmark::internal::Benchmark* benchmark) {
    benchmark->Iterations(1)->Unit(benchmark::kSecond);
}

void ByTheClock(benchmark::internal::Benchmark* benchmark) {
    benchmark->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();
}

BENCHMARK(SmoothRoundTheTitle)->Apply(Once);
BENCHMARK(SmoothFromStartToWin)->Apply(Once);
BENCHMARK_CAPTURE(SmoothScreen, Victory, "ScVictory")->Apply(Once);
BENCHMARK_CAPTURE(SmoothScreen, LastVictory, "ScVictoryAll")->Apply(Once);
BENCHMARK_CAPTURE(SmoothScreen, Diploma, "ScDiploma")->Apply(Once);
BENCHMARK_CAPTURE(SmoothScreen, HallOfFame, "ScHallOfFame")->Apply(Once);
BENCHMARK_CAPTURE(SmoothScreen, PracticeChapters, "ScMenuChapPractice")->Apply(Once);
BENCHMARK_CAPTURE(SmoothScreen, PracticeLevels, "ScMenuLevelPractice")->Apply(Once);
BENCHMARK_CAPTURE(SmoothScreen, Storyboard, "IntroOrvel")->Apply(Once);
BENCHMARK_CAPTURE(SmoothScreen, ChapterMap, "ScMenuChapitre_CV2")->Apply(Once);
BENCHMARK_CAPTURE(SmoothScreen, LevelMap, "ScMenuLevel1_CV2")->Apply(Once);
BENCHMARK(SmoothMemoryAfterFiftyLevels)->Apply(Once);
BENCHMARK_CAPTURE(SmoothMemoryOverTwentyRounds, School, {"School", EnterTheSchool, PlayARoundAtSchool})->Apply(Once);
BENCHMARK_CAPTURE(SmoothMemoryOverTwentyRounds, Family, {"Family", EnterTheFamily, PlayARoundInTheFamily})->Apply(Once);
BENCHMARK_CAPTURE(SmoothWholeScreen, Zooms, Motion::Zoom)->Apply(ByTheClock);
BENCHMARK_CAPTURE(SmoothWholeScreen, Turns, Motion::Turn)->Apply(ByTheClock);
BENCHMARK_CAPTURE(SmoothWholeScreen, CrossFades, Motion::CrossFade)->Apply(ByTheClock);
BENCHMARK_CAPTURE(SmoothWholeScreen, Drifts, Motion::Drift)->Apply(ByTheClock);

}  // namespace
