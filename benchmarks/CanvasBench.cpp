// What a screen with a list of 300 rows costs at 1920 x 1080, down to the pixels in the window (of the dummy driver).
// The aims: 0.33 ms, 2 % of a core, for a still frame; 4 ms while it scrolls; 50 ms to build it and show it first.

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <cstdlib>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Node.h"
#include "engine/canvas/ScrollView.h"
#include "engine/scene/Scenes.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using namespace engine::ui;

constexpr int kRows = 300;
constexpr Color kInk = Color::FromHex(0x282c5a);
constexpr TextStyle kName{.face = FontFace::Title, .size = 22, .color = kInk, .align = kLeft};
constexpr TextStyle kNote{.size = 16, .color = kInk};

// Counts the layouts of its canvas.
struct LayoutCounter : Widget {
    void OnLaidOut() override { ++layouts; }

    int layouts = 0;
};

// clang-format off
Node PupilRow(int number) {
    constexpr const char* kAvatars[] = {"astronaut", "chicken", "pumpkin", "sheep", "reindeer", "moose", "robot", "panda"};
    return Row("Pupil", {.padding = {0, 12}, .gap = 16}, {
        Icon("Selection", "Kit/CheckOff").Size(36, 36),
        Icon("Avatar", fmt::format("Avatars/{}", kAvatars[number % std::size(kAvatars)])).Size(56, 56),
        Text("Name", kName).Says(fmt::format("Pupil number {}", number)).Ellipsis().Grow(),
        Stack("Class", {Text("Text", kNote).Says("Class 3 B")}).Padding({0, 10}).Height(26).Plate({"Kit/Badge", 13}),
        Icon("Edit", "Icons/Info").Tint(kInk).Size(48, 48).Clickable(),
    }).Height(72).Plate({"Kit/RowFlat", {22, 22, 26}}).Clickable();
}

SceneObject& MountScreen() {
    Nodes rows;
    for (int number = 0; number < kRows; ++number) rows.push_back(PupilRow(number));
    return Mount(Layer("Canvas", depth::kHostScreen, {
        Stack("Sky").Plate({"School/Sky"}),
        Stack("Panel", {
            Scroll("List", Column("Rows", {.gap = 4}, std::move(rows))).Padding(8).Plate({"Kit/Well", 24}).Add({
                Stack("Bar", {Stack("Thumb").Plate({"Kit/ScrollThumb", 4})})
                    .At(kRight, {14, 0}).Size(8, kAll - 24).Plate({"Kit/ScrollTrack", 4}).With<Scrollbar>(),
            }),
        }).Padding({92, 28, 34}).Size(928, kAll - 48).Plate({"Kit/Panel", {32, 32, 40}}),
    }).With<LayoutCounter>(), Scenes::Kept());
}
// clang-format on

void OpenWindow() {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    Display::Open({.width = 1920, .height = 1080});
}

void CanvasListFrame(benchmark::State& state, float unitsASecond) {
    test::TestBench bench;
    OpenWindow();
    SceneObject& screen = MountScreen();
    ScrollView& list = *screen.GetComponentInChildren<ScrollView>();
    bench.RunFrames(20);
    screen.GetComponent<LayoutCounter>()->layouts = 0;
    for ([[maybe_unused]] auto frame : state) {
        if (list.NormalizedPosition().y <= 0) list.SetNormalizedPosition({0, 1});
        list.SetVelocity({0, unitsASecond});
        bench.RunFrames();
    }
    state.counters["layouts"] = screen.GetComponent<LayoutCounter>()->layouts;
}

// In a window that is open, with no raster made yet.
void FirstCanvasListFrame(benchmark::State& state) {
    test::TestBench bench;
    for ([[maybe_unused]] auto start : state) {
        state.PauseTiming();
        bench.Restart();
        OpenWindow();
        bench.RunFrames();
        state.ResumeTiming();
        MountScreen();
        bench.RunFrames();
    }
}

BENCHMARK_CAPTURE(CanvasListFrame, Still, 0)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(CanvasListFrame, Scrolling, 900)->Unit(benchmark::kMillisecond);
BENCHMARK(FirstCanvasListFrame)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
