// What cards cost. Every move copies the line for undo, which is to take less than 5 microseconds.

#include <benchmark/benchmark.h>

#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/support/Lines.h"

namespace {

using namespace equation;

// As much as fits on the board: 17 leaves in 9 groups.
constexpr const char* kFullLine =
    "div(mult(N2;Key);C1); mult(N3;add(Key;-C2)); -N7; C3 = div(add(C4;N12);mult(C1;C2)); mult(N4;Key); -C5; N9; C6";

void CloneAFullLine(benchmark::State& state) {
    const CardLine* line = test::MakeLine(kFullLine);
    CardArena copies;
    const CardArena::Scope scope{copies};
    for (auto _ : state) {
        benchmark::DoNotOptimize(line->Clone());
        copies.Clear();
    }
}
BENCHMARK(CloneAFullLine);

void MakeALeaf(benchmark::State& state) {
    CardArena arena;
    for (auto _ : state) {
        benchmark::DoNotOptimize(arena.Make<CardElementString>("-c", CardType::Letter));
        if (arena.CardCount() == 1000) arena.Clear();
    }
}
BENCHMARK(MakeALeaf);

}  // namespace
