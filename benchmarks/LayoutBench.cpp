#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "board/support/TestLevel.h"

namespace {

// Twelve terms a side, piled on each other: far more than play ever leaves there.
constexpr const char* kSide =
    "mult(C1;add(Key;N2)); div(add(C2;C3);N4); C4; -C5; mult(C6;C7); N0; add(C8;-C8); C9; div(C1;C2); N7; C3; -C3";

void LayOutTheFullestBoard(benchmark::State& state) {
    test::TestBench bench;
    test::TestLevel level{bench, fmt::format("{0} = {0}", kSide), {.inLine = state.range(0) != 0}};
    for (auto _ : state) {
        board::Board::m_ZoomBoardLeft = board::Board::m_ZoomBoardRight = 1;
        level.ActivateDplMgr();
        level.Actions().kill();
    }
}
BENCHMARK(LayOutTheFullestBoard)->ArgName("inLine")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
