// What a frame costs, from the GUI calls to the pixels in the window (of the dummy video driver).
// The aims: 4 ms at 1024 x 768, 8 ms at 1920 x 1080, and 2.5 ms, a seventh of a core, for a still screen.

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <cstdlib>

#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "engine/imgui/GUI.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;

// With Still, DrawBoard makes the same calls in each frame; the other values let the frame count
// move, turn or darken something.
enum class Motion { Still, OneCard, AllCards, AllZoomAndTurn, Fade };
// RecordOnly opens no window, so BoardFrame then leaves the size arguments unread.
enum class Output { Window, RecordOnly };

void DrawBoard(Motion motion) {
    constexpr int kCards = 60;
    constexpr int kColumns = 10;
    // Static, so the faces are loaded in the first call only and later frames just reuse the
    // pointers.
    static const std::vector<const Texture*> faces = [] {
        std::vector<const Texture*> loaded;
        for (int kind = 1; kind <= 12; ++kind) loaded.push_back(Texture::Load(fmt::format("Images/Cartes/C{}", kind)));
        return loaded;
    }();
    static const Texture* const background = Texture::Load("Images/fond/Fond1");

    const Rect screen = Rect::At({}, Screen::Size());
    // A sawtooth of 20 frames: frame 30 gives 1.5, which wraps to 0.5, and frame 40 starts again
    // at 0.
    const float swing = Repeat(static_cast<float>(Time::FrameCount()) / 20, 1);
    GUI::DrawTexture(screen, background);
    for (int card = 0; card < kCards; ++card) {
        // Counted from 1, so that dividing by 11 and 7 leaves a margin on all sides: card 0 is
        // cell (1, 1) and card 59 is cell (10, 6), centred near (931, 658) at 1024 x 768.
        const Vector2 cell{static_cast<float>(card % kColumns + 1), static_cast<float>(card / kColumns + 1)};
        Rect rect =
            Rect::Around(Scale(cell, {screen.width / 11, screen.height / 7}), Vector2{100, 72} * (screen.width / 1024));
        // One scope for each card, so that its rotation doesn't carry over to the next.
        const GUIScope scope;
        if (motion == Motion::AllCards || (motion == Motion::OneCard && card == 0)) rect.x += 40 * swing;
        if (motion == Motion::AllZoomAndTurn) {
            rect = rect.Grown(-10 * swing);
            GUI::RotateAroundPivot(90 * swing, rect.Center());
        }
        GUI::DrawTexture(rect, faces[static_cast<std::size_t>(card) % faces.size()]);
    }
    // Drawn last, to cover the background and all the cards.
    if (motion == Motion::Fade) GUI::FillRect(screen, Color::Black().WithAlpha(swing));
}

void OpenWindow(const benchmark::State& state) {
    // Must come before the window opens, because SDL reads the variable when it starts its video
    // part.
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    Display::Open({.width = static_cast<int>(state.range(0)), .height = static_cast<int>(state.range(1))});
}

void BoardFrame(benchmark::State& state, Motion motion, Output output = Output::Window) {
    test::TestBench bench;
    if (output == Output::Window) OpenWindow(state);
    bench.AddHooks({.onGUI = [motion] { DrawBoard(motion); }});
    // Untimed: loads the pictures and goes through one whole swing before measuring starts.
    bench.RunFrames(20);
    for ([[maybe_unused]] auto frame : state) bench.RunFrames();
}

// With a new window and no raster made yet.
void FirstBoardFrame(benchmark::State& state) {
    test::TestBench bench;
    bench.AddHooks({.onGUI = [] { DrawBoard(Motion::Still); }});
    for ([[maybe_unused]] auto start : state) {
        // Opening the window is timed along with its one frame.
        OpenWindow(state);
        bench.RunFrames();
    }
}

void AtBothSizes(benchmark::internal::Benchmark* benchmark) {
    benchmark->Args({1024, 768})->Args({1920, 1080})->Unit(benchmark::kMillisecond);
}

BENCHMARK_CAPTURE(BoardFrame, Still, Motion::Still)->Apply(AtBothSizes);
BENCHMARK_CAPTURE(BoardFrame, OneCardMoves, Motion::OneCard)->Apply(AtBothSizes);
BENCHMARK_CAPTURE(BoardFrame, AllCardsMove, Motion::AllCards)->Apply(AtBothSizes);
BENCHMARK_CAPTURE(BoardFrame, AllCardsZoomAndTurn, Motion::AllZoomAndTurn)->Apply(AtBothSizes);
BENCHMARK_CAPTURE(BoardFrame, WholeScreenFades, Motion::Fade)->Apply(AtBothSizes);
BENCHMARK_CAPTURE(BoardFrame, WithoutAWindow, Motion::AllCards, Output::RecordOnly)
    ->Args({1024, 768})
    ->Unit(benchmark::kMillisecond);
// Real time, so that waiting and work on other threads count too.
BENCHMARK(FirstBoardFrame)->Apply(AtBothSizes)->UseRealTime();

}  // namespace
