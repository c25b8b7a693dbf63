// Reading and checking equations. The aims: a million terms read a second,
// and a step checked in under 1 ms at the median and under a frame at the worst, with memory staying where it was.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <algorithm>
#include <ctime>
#include <string>
#include <vector>

#include "equation/algebra/CardFunc.h"
#include "equation/cards/CardLine.h"
#include "equation/checker/VerificationManager.h"
#include "equation/support/Lines.h"
#include "equation/support/RandomEquations.h"
#include "equation/text/CardDecoder.h"

namespace {

using namespace equation;
using namespace test;

constexpr const char* kTypicalLine = "mult(N2;add(Key;C1)); div(C2;N3) = mult(-N4;Key); N5";

struct Table {
    CardArena arena;
    CardArena::Scope scope{arena};
};

void ReadTerms(benchmark::State& state) {
    const std::vector<std::string> terms{"Key", "-C3", "N12L", "mult(N2;Key)", "div(C1;-N3)", "add(Key;-C2)"};
    Table table;
    for ([[maybe_unused]] auto _ : state) {
        for (const std::string& term : terms) benchmark::DoNotOptimize(CardDecoder::Decode(term));
        table.arena.Clear();
    }
    state.SetItemsProcessed(state.iterations() * std::ssize(terms));
}
BENCHMARK(ReadTerms);

// The level does this at every fixed step.
void SimplifyLineAtRest(benchmark::State& state) {
    const Table table;
    CardLine* line = MakeLine(kTypicalLine);
    for ([[maybe_unused]] auto _ : state) CardFunc::DoAllSimplificationRecursiv(line);
}
BENCHMARK(SimplifyLineAtRest);

void CheckUnchangedStep(benchmark::State& state) {
    const Table table;
    const CardLine* source = MakeLine(kTypicalLine);
    const CardLine* player = MakeLine("mult(N2;Key); mult(N2;C1); div(C2;N3) = mult(-N4;Key); N5");
    for ([[maybe_unused]] auto _ : state) benchmark::DoNotOptimize(VerificationManager{}.ProcessVerif(source, player));
}
BENCHMARK(CheckUnchangedStep);

// The time that this thread has run, so that a busy machine doesn't make up a worst case.
double ThreadMilliseconds() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

enum class PlayerLine { Linear, Hopeless };

void CheckRandomSteps(benchmark::State& state, PlayerLine kind) {
    RandomEquations random{1};
    std::vector<double> times;
    times.reserve(state.max_iterations);
    double heapAfterWarmUp = 0;
    const auto heap = [] { return static_cast<double>(mallinfo2().uordblks); };

    for ([[maybe_unused]] auto _ : state) {
        if (times.size() == 500) heapAfterWarmUp = heap();  // every kind of card has found its picture by now
        const Table table;
        const CardLine* source = MakeLine(random.Line());
        CardLine* player = source->Clone();
        player->ApplyMult(MakeTerm(random.Constant()));
        if (kind == PlayerLine::Hopeless) player->LeftSideGroupAdd()->ApplyMult(MakeTerm(random.Linear()));

        const double start = ThreadMilliseconds();
        benchmark::DoNotOptimize(VerificationManager{}.ProcessVerif(source, player));
        times.push_back(ThreadMilliseconds() - start);
    }
    state.counters["heap_growth_kB"] = (heap() - heapAfterWarmUp) / 1024;
    std::ranges::sort(times);
    state.counters["median_ms"] = times[times.size() / 2];
    state.counters["worst_ms"] = times.back();
}
BENCHMARK_CAPTURE(CheckRandomSteps, Linear, PlayerLine::Linear)->Iterations(10'500)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(CheckRandomSteps, Hopeless, PlayerLine::Hopeless)->Iterations(1000)->Unit(benchmark::kMillisecond);

}  // namespace
