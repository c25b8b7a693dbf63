#include "engine/imgui/GUI.h"

#include <gmock/gmock.h>

#include "engine/graphics/Pictures.h"
#include "engine/support/TestBench.h"

namespace {

using namespace engine;
using namespace test;
using testing::ElementsAre;

class GUIPass : public testing::Test {
protected:
    void Show(std::function<void()> onGUI) {
        bench.AddHooks({.onGUI = std::move(onGUI)});
        bench.RunFrames();
    }

    const DrawCommand& Drawn(std::size_t index) const { return bench.Drawn().commands.at(index); }

    TestBench bench{{.width = 400, .height = 300}};
};

TEST_F(GUIPass, LowerDepthIsDrawnLaterAndEachComponentStartsAfresh) {
    Show([] {
        GUI::SetDepth(-10);
        GUI::SetColor(kRed);
        GUI::RotateAroundPivot(30, {});
        GUI::Label({}, "fader");
    });
    Show([] {
        GUI::Label({}, "board");
        GUI::SetDepth(2);
        GUI::Label({}, "dot");
        GUI::SetDepth(0);
    });
    EXPECT_THAT(bench.Drawn().Texts(), ElementsAre("board", "dot", "fader"));
    EXPECT_EQ(Drawn(0).color, Color::White());
    EXPECT_EQ(Drawn(0).Angle(), 0);
    EXPECT_NEAR(Drawn(2).Angle(), 30, 1e-3);
}

TEST_F(GUIPass, AScopePutsColourAndMatrixBack) {
    Show([] {
        {
            const GUIScope scope(kRed.WithAlpha(0.5f));
            GUI::RotateAroundPivot(90, {100, 100});
            GUI::DrawTexture({110, 90, 20, 20}, Quarters());
        }
        GUI::DrawTexture({110, 90, 20, 20}, Quarters());
        GUI::DrawTexture({}, nullptr);
        GUI::DrawTexture({std::nanf(""), 0, 1, 1}, Quarters());
    });
    ASSERT_EQ(bench.Drawn().Pictures("quarters").size(), 2U);
    EXPECT_LT(Distance(Drawn(0).Center(), {100, 120}), 1e-3);
    EXPECT_EQ(Drawn(0).color.a, 0.5f);
    EXPECT_EQ(Drawn(1).Center(), (Vector2{120, 100}));
    EXPECT_EQ(Drawn(1).color, Color::White());
}

TEST_F(GUIPass, PicturesAreFittedCroppedOrSliced) {
    Show([] {
        GUI::DrawTexture({0, 0, 100, 50}, Quarters(), ScaleMode::ScaleToFit);
        GUI::DrawTexture({0, 0, 100, 50}, Quarters(), ScaleMode::ScaleAndCrop);
        GUI::DrawTextureSliced({100.3f, 100.6f, 200, 150}, Quarters(), {25, 5, 25, 5});
    });
    EXPECT_EQ(Drawn(0).rect, (Rect{25, 0, 50, 50}));
    EXPECT_EQ(Drawn(1).source, (Rect{0, 0.25f, 1, 0.5f}));
    const Image image = Display::Screenshot();
    EXPECT_TRUE(Shows(image, 117, 117, kRed));
    EXPECT_TRUE(Shows(image, 117, 200, kBlue));
    for (int at = 123; at < 250; ++at) ASSERT_TRUE(Shows(image, at + 50, at, Color::White()));
}

TEST_F(GUIPass, LabelsAlignWrapAndTakeTheSkinsFont) {
    const Rect rect{50, 50, 100, 200};
    const Font* font = Font::Get(FontFace::Title, 24);
    Show([&] {
        GUI::Skin().font = font;
        GUI::Label(rect, "Hi", {.alignment = TextAnchor::MiddleCenter});
        GUI::Label(rect, "Hi", {.alignment = TextAnchor::LowerRight});
        GUI::Label(rect, "Get the box alone");
    });
    EXPECT_EQ(Drawn(0).rect, Rect::Around(rect.Center(), font->Measure("Hi")));
    EXPECT_EQ(Drawn(1).rect.Position() + font->Measure("Hi"), (Vector2{150, 250}));
    EXPECT_GT(Drawn(2).rect.height, font->LineHeight());
    EXPECT_EQ(Drawn(2).rect.height, GUI::Skin().label.CalcHeight("Get the box alone", 100));
}

TEST_F(GUIPass, AButtonNeedsPressAndReleaseOnItself) {
    std::string pushed;
    Show([&] {
        if (GUI::Button({0, 0, 100, 50}, "A")) pushed += 'A';
        if (GUI::Button({50, 0, 100, 50}, "B")) pushed += 'B';
    });
    bench.Drag({20, 20}, {120, 20});
    bench.Drag({200, 200}, {20, 20});
    EXPECT_EQ(pushed, "");
    bench.Tap({120, 20});
    bench.Tap({70, 20});
    EXPECT_EQ(pushed, "BA");
}

TEST_F(GUIPass, ControlsAreDeafAndFaintWhileItIsOff) {
    int pushes = 0;
    std::string name;
    Show([&] {
        const GUIScope scope;
        GUI::SetEnabled(false);
        pushes += GUI::Button({0, 0, 100, 50}, "Off");
        name = GUI::TextField({0, 50, 100, 50}, name);
    });
    Show([&] { pushes += 10 * GUI::Button({0, 0, 100, 50}, "Beneath"); });
    bench.Tap({20, 20});
    EXPECT_EQ(pushes, 10);
    EXPECT_EQ(Drawn(0).color.a, 0.5f);
    bench.Tap({20, 70});
    EXPECT_FALSE(GUI::TextFieldHasFocus());
}

TEST_F(GUIPass, TogglesAndSlidersAnswerTheirNewValue) {
    bool isOn = false;
    float level = 5;
    Show([&] {
        isOn = GUI::Toggle({0, 0, 100, 20}, isOn, "Show =");
        level = GUI::VerticalSlider({200, 0, 20, 200}, level, 10, 0);
    });
    bench.Tap({60, 10});
    EXPECT_TRUE(isOn);
    EXPECT_EQ(level, 5);
    bench.Drag({210, 100}, {300, 290});
    EXPECT_EQ(level, 0);
}

TEST_F(GUIPass, AScrollViewMovesAndCutsOffItsContent) {
    Vector2 scroll;
    int pushes = 0;
    Show([&] {
        scroll = GUI::BeginScrollView({100, 100, 200, 100}, scroll, {300, 0, 200, 400});
        pushes += GUI::Button({300, 120, 100, 40}, "Deep");
        GUI::EndScrollView();
    });
    bench.Tap({150, 240});
    EXPECT_FALSE(bench.Drawn().HasText("Deep"));
    EXPECT_EQ(pushes, 0);

    bench.Tap({250, 150});
    Input::Post(WheelEvent{-2});
    bench.RunFrames();
    EXPECT_EQ(bench.Drawn().FindText("Deep").value().Center(), (Vector2{150, 120}));
    bench.Tap({150, 120});
    EXPECT_EQ(pushes, 1);

    bench.Drag({295, 140}, {295, 290});
    EXPECT_EQ(scroll, (Vector2{0, 300}));
}

TEST_F(GUIPass, OnlyTheFieldThatWasPressedTakesLetters) {
    std::string name = "Zo";
    std::string other;
    Show([&] {
        name = GUI::TextField({0, 0, 200, 30}, name, 4);
        other = GUI::TextField({0, 50, 200, 30}, other);
    });
    bench.Type("x");
    EXPECT_FALSE(GUI::TextFieldHasFocus());

    bench.Tap({180, 15});
    bench.Type("ëéyz");
    EXPECT_EQ(name, "Zoëé");
    bench.PressKey(Key::Left);
    bench.PressKey(Key::Backspace);
    EXPECT_EQ(name, "Zoé");
    EXPECT_EQ(other, "");
    EXPECT_TRUE(GUI::TextFieldHasFocus());
    bench.Tap({300, 200});
    EXPECT_FALSE(GUI::TextFieldHasFocus());
}

}  // namespace
