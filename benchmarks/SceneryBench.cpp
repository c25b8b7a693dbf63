// What a frame of the real play screen costs with its effects, down to the pixels in the window.
// The aim: 6 ms at 1024 x 768.

#include <benchmark/benchmark.h>

#include <cstdlib>

#include "board/scenery/FxCrack.h"
#include "board/scenery/MthDecor.h"
#include "gui/app/AppStatusManager.h"
#include "shell/support/PlayTable.h"

namespace {

enum class Effects { Halos, AllAtOnce };

void PlayScreenFrame(benchmark::State& state, Effects effects) {
    const bool hasAll = effects == Effects::AllAtOnce;
    const test::BenchSettings screen{.width = static_cast<int>(state.range(0)),
                                     .height = static_cast<int>(state.range(1))};
    test::PlayTable table{test::LevelText{.equation = "x + a + b + c/d + 2*x = e + f*g + 3 + -x",
                                          .deck = "a b c",
                                          .adjust =
                                              [hasAll](levels::LevelPrototype& level) {
                                                  level.m_FxDrawBox = level.m_FxShowChains = true;
                                                  level.m_FxDrawXParticles = level.m_FxCrack = hasAll;
                                              }},
                          screen};
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    engine::Display::Open({.width = screen.width, .height = screen.height});
    board::MthDecor::m_FxCrack->StartCrack({760, 380}, table.Level().board.m_RectPokemonTwoBoards, 0);
    gui::AppStatusManager::m_ShowRadarWhenWrong = hasAll;
    table.Bench().RunFor(10);

    // One frame each; the key starts the radar again as soon as it has ended.
    for ([[maybe_unused]] auto frame : state) {
        if (table.Bench().Finger().IsDone()) table.Bench().Finger().PressKey(engine::Key::R);
        table.Bench().RunFrames();
    }
}

void Screens(benchmark::internal::Benchmark* benchmark) {
    benchmark->Args({1024, 768})->Args({1920, 1080})->Iterations(600)->Unit(benchmark::kMillisecond);
}

BENCHMARK_CAPTURE(PlayScreenFrame, Halos, Effects::Halos)->Apply(Screens);
BENCHMARK_CAPTURE(PlayScreenFrame, AllAtOnce, Effects::AllAtOnce)->Apply(Screens);

}  // namespace
