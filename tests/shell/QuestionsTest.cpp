// A question is all that asks for a finger: nothing beside it shines any more, not even the buttons in the corners.

#include <gtest/gtest.h>

#include "engine/graphics/Image.h"
#include "shell/support/MenuApp.h"
#include "shell/support/PlayTable.h"

namespace test {
namespace {

using namespace engine;

constexpr float kUntilAllIsDrawn = 1;

// From 0 to 1.
float BrightestBeside(const Rect& box) {
    const Image screen = Display::Screenshot();
    float brightest = 0;
    for (int y = 0; y < screen.Height(); ++y) {
        for (int x = 0; x < screen.Width(); ++x) {
            if (box.Contains({static_cast<float>(x), static_cast<float>(y)})) continue;
            const Color color = screen.GetPixel(x, y);
            brightest = std::max(brightest, (color.r + color.g + color.b) / 3);
        }
    }
    return brightest;
}

void ExpectAllDarkBeside(std::string_view questionsPicture, TestBench& bench) {
    bench.RunFor(kUntilAllIsDrawn);
    EXPECT_LT(BrightestBeside(bench.Drawn().Pictures(questionsPicture).at(0).rect), 0.55f);
}

TEST(Questions, DarkenTheTitle) {
    MenuApp app;
    app.Start("Intro");
    app.RunFor(kUntilAllIsDrawn);
    EXPECT_GT(BrightestBeside({}), 0.9f);
    app.PressKey(Key::Escape);
    ExpectAllDarkBeside("post", app);
}

TEST(Questions, DarkenABoardBeforeAndAfterItsSolution) {
    PlayTable table{"1-2"};
    table.Restart();
    EXPECT_GT(BrightestBeside({}), 0.9f);
    table.PressButton("ShowSolution");
    ExpectAllDarkBeside("popup", table.Bench());

    table.PressButton("BTValidation");
    EXPECT_TRUE(table.Bench().RunUntil([&] { return table.Screen().IsAsking(); }, 60));
    ExpectAllDarkBeside("popup", table.Bench());
}

}  // namespace
}  // namespace test
