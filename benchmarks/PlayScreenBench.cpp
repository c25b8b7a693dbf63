#include <benchmark/benchmark.h>
#include <malloc.h>

#include "engine/graphics/Display.h"
#include "engine/graphics/Image.h"
#include "levels/ChapterBank.h"
#include "levels/LevelBank.h"
#include "shell/support/PlayTable.h"

namespace {

using engine::Display;

constexpr const char* kBusyLevel = "9-12";

// From the level menu to the first painted frame, without the fades.
void OpenALevel(benchmark::State& state) {
    test::PlayTable table{kBusyLevel};
    for (auto _ : state) {
        state.PauseTiming();
        table.Screen().LoadScene("ScMenuLevel", gui::Menu::Fading::None);
        table.Bench().RunUntilScene("ScMenuLevel");
        // Or the painter would find the level still on its canvas.
        Display::Screenshot();
        state.ResumeTiming();
        table.Enter(shell::LevelShortcut::Parse(kBusyLevel));
        benchmark::DoNotOptimize(Display::Screenshot());
    }
}
BENCHMARK(OpenALevel)->Unit(benchmark::kMillisecond)->UseRealTime();

// The same in a new process, where no picture has been read or rastered yet.
void StartTheGameOnALevel(benchmark::State& state) {
    test::TestApp app;
    for (auto _ : state) {
        shell::LevelShortcut::Parse(kBusyLevel).Start();
        app.RunFrames();
        benchmark::DoNotOptimize(Display::Screenshot());
        state.PauseTiming();
        app.Restart();
        state.ResumeTiming();
    }
}
BENCHMARK(StartTheGameOnALevel)->Unit(benchmark::kMillisecond)->UseRealTime();

void ReadAllChaptersOfTheGame(benchmark::State& state) {
    const test::TestApp app{"ProfileContext"};
    levels::LevelBank& bank = app.Resolve<levels::LevelBank>();
    for (auto _ : state) {
        for (const levels::ChapterPrototype& chapter : app.Resolve<levels::ChapterBank>().chapters) {
            bank.LoadChapter(chapter);
        }
    }
}
BENCHMARK(ReadAllChaptersOfTheGame)->Unit(benchmark::kMillisecond);

// The first round reads the pictures; the counter is what the heap gains in a later one.
void TwentyLevelsInARow(benchmark::State& state) {
    test::PlayTable table{kBusyLevel};
    const auto playRound = [&] {
        for (int level = 0; level < 20; ++level) {
            table.Screen().StartNextLevel(level % levels::LevelBank::CountAllSubLevel());
            table.AwaitStart();
        }
        return static_cast<double>(mallinfo2().uordblks);
    };
    const double before = playRound();
    double after = before;
    for (auto _ : state) after = playRound();
    state.counters["KiB gained"] = benchmark::Counter((after - before) / 1024, benchmark::Counter::kAvgIterations);
}
BENCHMARK(TwentyLevelsInARow)->Unit(benchmark::kMillisecond);

}  // namespace
