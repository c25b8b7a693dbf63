#include <benchmark/benchmark.h>

#include "board/animations/Animations.h"
#include "board/support/TestLevel.h"
#include "equation/cards/CardLine.h"

namespace {

using namespace actions;
using namespace board;
using engine::Vector2;

// Budget: 0.1 ms. The links of a full board are mended after each of the forty steps, and that is most of the cost.
void StepFortyActions(benchmark::State& state) {
    test::TestBench bench;
    test::TestLevel level(bench,
                          "mult(N2;bra(Key;C1;N3)); div(mult(C1;C2;C3);mult(N4;C4)); C1; -C2; N5; bra(C3;C4) = "
                          "div(bra(C1;C2;N7);mult(Key;C3)); mult(N3;C2;C4); C3; -C4; N9; N0");
    level.Settle();
    const equation::CardList cards = level.GetEqtLine()->GetEqCard();
    for (std::size_t i = 0; i < 40; ++i) {
        const ActionPtr zoom = Make<ActionCardZoom>(cards[i % cards.size()], Vector2{9, 9}, Vector2{2, 2}, kForever);
        level.Actions().Add(i % 2 ? zoom : Serie({Parallel({zoom, Wait(kForever)}), Make<ActionRefreshBoard>()}));
    }
    for ([[maybe_unused]] auto _ : state) level.Actions().FixedUpdate();
}
BENCHMARK(StepFortyActions)->Unit(benchmark::kMicrosecond);

}  // namespace
