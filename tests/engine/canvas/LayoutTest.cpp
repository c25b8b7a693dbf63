#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Stage.h"
#include "engine/core/Errors.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/ObjectTemplate.h"

namespace {

using namespace engine;
using namespace engine::ui;
using namespace test;

TEST(CanvasLayout, PutsEachRectangleWhereItsWordsSay) {
    struct Case {
        const char* what;
        Node parent;  // 400 x 200, in the top left corner.
        Rect a;
    };
    const Node a = Block("A");
    const auto row = [](Layout layout, Nodes children) { return Row("P", layout, std::move(children)); };
    // clang-format off
    const Case cases[] = {
        {"fills a stack, less its padding", Stack("P", {a}).Padding({10, 20}), {20, 10, 360, 180}},
        {"an anchor ignores padding", Stack("P", {Block("A", 40, 30).At(kTopRight, {-8, -8})}).Padding(50), {352, 8, 40, 30}},
        {"margins", Stack("P", {Block("A").Fill({1, 2, 3, 4})}), {4, 1, 394, 196}},
        {"shares of the parent", Stack("P", {Block("A", kAll - 32, Percent(25)).At(kBottom)}), {16, 150, 368, 50}},
        {"a largest width is taken", Stack("P", {Block("A", {}, 20).At(kCenter).MaxWidth(300)}), {50, 90, 300, 20}},
        {"but not beyond the parent", Stack("P", {Block("A", {}, 20).At(kCenter).MaxWidth(900)}), {0, 90, 400, 20}},
        {"a row gathers in the middle", row({.gap = 10}, {Block("B", 50), Block("A", 40, 20)}), {210, 90, 40, 20}},
        {"or where it is told", row({.gap = 10, .align = kTopLeft}, {Block("B", 50), Block("A", 40, 20)}), {60, 0, 40, 20}},
        {"reversed", row({.align = kLeft, .reversed = true}, {Block("A", 40), Block("B", 50)}), {50, 0, 40, 200}},
        {"the hidden take no room", row({.gap = 10, .align = kLeft}, {Block("B", 50).Hidden(), Block("A", 40)}), {0, 0, 40, 200}},
        {"growing by weight", row({}, {Block("B", 100), Block("C").Grow(2), Block("A").Grow()}), {300, 0, 100, 200}},
        {"a limit leaves more to others", row({}, {Block("B", kAll).MaxWidth(50), Block("A", kAll)}), {50, 0, 350, 200}},
        {"so does a need, less", row({}, {Block("B", kAll).MinWidth(300), Block("A", kAll)}), {300, 0, 100, 200}},
        {"a column runs down", Column("P", {.padding = 8, .gap = 4, .align = kTop}, {Block("B", {}, 30), Block("A", {}, 20)}), {8, 42, 384, 20}},
        {"a grid wraps", Grid("P", {.gap = 10, .align = kTopLeft, .cell = {150, 40}}, {Block("B"), Block("C"), a}), {0, 50, 150, 40}},
        {"or shares its width", Grid("P", {.align = kTop, .columns = 4, .cell = {0, 40}}, {Block("B"), a}), {100, 0, 100, 40}},
        {"height follows width", Stack("P", {Block("A", 100).Aspect(2).At(kTopLeft)}), {0, 0, 100, 50}},
        {"an aspect fits inside", Stack("P", {Block("A").Aspect(1)}), {100, 0, 200, 200}},
        {"width follows height", row({.align = kLeft}, {Block("B", kFit, kAll).Aspect(0.5f), Block("A", 10)}), {100, 0, 10, 200}},
        {"as large as its content", Stack("P", {Row("A", {.padding = 5, .gap = 2}, {Block("B", 10, 30), Block("C", 20, 8)}).At(kTopLeft)}), {0, 0, 42, 40}},
    };
    // clang-format on
    for (const Case& each : cases) {
        const Stage stage({Node(each.parent).At(kTopLeft).Size(400, 200)});
        EXPECT_EQ(stage.Box("P/A"), each.a) << each.what;
    }
}

TEST(CanvasLayout, ASentenceWrapsAndItsSheetGrows) {
    Stage stage({Row("Sheet", {.padding = 10}, {Text("Word", kPlainText), Text("Words", kPlainText)})
                     .At(kCenter)
                     .MaxWidth(300)});
    stage.Get<Label>("Sheet/Word").SetText("Name");
    const Vector2 word = stage.Get("Sheet/Word").Size();
    stage.Get<Label>("Sheet/Words").SetText("A sentence that is far too long for one line of this sheet");

    EXPECT_EQ(stage.Get("Sheet/Word").Width(), word.x);
    EXPECT_GE(stage.Get("Sheet").Height(), 2 * word.y + 20);
    EXPECT_NEAR(stage.Get("Sheet/Words").Width(), 280 - word.x, 0.01f);
}

TEST(CanvasLayout, NoAnswerIsStale) {
    Stage stage(
        {Column("List", {}, {Block("A", 10, 10), Block("B", 10, 20), Block("Spare", 10, 7).Hidden()}).At(kTopLeft)});
    CanvasRect& list = stage.Get("List");
    EXPECT_EQ(stage.Get("List/Spare").Height(), 7);

    Mount(Block("C", 10, 40), list.Object()).SetSiblingIndex(0);
    EXPECT_EQ(stage.Box("List/A").y, 40);
    stage.Get("List/A").Object().Destroy();
    EXPECT_EQ(list.Height(), 60);
    stage.Get("List/B").Object().SetActive(false);
    EXPECT_EQ(list.Height(), 40);
    stage.Get("List/C").SetHeight(5);
    EXPECT_EQ(list.Height(), 5);
}

TEST(CanvasLayout, TheWindowsShapeChoosesScaleAndWords) {
    std::vector<Shape> shapes;
    Stage stage({Block("A", 88, 88).Or(Upright().Size(60, 50)).OnShape([&](SceneObject&, Shape shape) {
                     shapes.push_back(shape);
                 }),
                 Block("WideOnly").Or(Upright().Absent())},
                {.width = 2048, .height = 768 * 3});
    EXPECT_EQ(stage.Get("A").Size(), (Vector2{60, 50}));
    EXPECT_EQ(stage.Drawn().commands.size(), 1u);

    stage.Resize(3000, 1536);
    stage.RunFrames();
    EXPECT_EQ(stage.Get().Size(), (Vector2{1500, 768}));
    EXPECT_EQ(stage.Box("A").Size(), (Vector2{176, 176}));
    EXPECT_EQ(stage.Drawn().commands.size(), 2u);
    EXPECT_EQ(shapes, (std::vector{Shape::Upright, Shape::Wide}));
}

TEST(CanvasLayout, ADialogFillsTheWindowAlsoInsideACanvasOnANarrowedScreen) {
    Stage stage({}, {.width = 600, .height = 1000});
    Screen::LimitAspect(AspectRange{5 / 4.0f, 2});
    SceneObject& game =
        stage.Show("Game", depth::kGameCanvas, {Stack("Menus", {Layer("Dialog", depth::kDialog, {Block("Sheet")})})});
    const auto box = [&](std::string_view path) { return Node::Get<CanvasRect>(game, path).Pen().Bounds(); };
    for (const int height : {1000, 900}) {
        stage.Resize(600, height);
        stage.RunFrames();
        EXPECT_EQ(box("Menus"), (Rect{0, 0, 600, 480}));
        EXPECT_EQ(box("Menus/Dialog/Sheet"), Screen::WindowAround());
    }
}

TEST(CanvasLayout, AWishedOrientationIsReportedAndChangesNoShape) {
    Stage stage({});
    EXPECT_EQ(Screen::Orientation(), ScreenOrientation::LandscapeLeft);
    Screen::RequestOrientation(ScreenOrientation::Portrait);
    EXPECT_EQ(Screen::Orientation(), ScreenOrientation::Portrait);
    stage.RunFrames();
    EXPECT_EQ(stage.Get().Size(), (Vector2{1024, 768}));
}

TEST(CanvasLayout, AnchorsAndCornerOffsetsAreAnotherViewOfThePlacement) {
    const Stage stage({Block("A").Pivot(kTopLeft)});
    CanvasRect& rect = stage.Get("A");
    rect.SetOffsets({10, 20}, {-30, -40});
    rect.SetAnchors({0.5f, 0}, {1, 0.5f});

    EXPECT_EQ(stage.Box("A"), Rect::Between({522, 424}, {994, 748}));
    EXPECT_EQ(rect.AnchorMin(), (Vector2{0.5f, 0}));
    EXPECT_EQ(rect.OffsetMax(), (Vector2{-30, -40}));
    EXPECT_NEAR(rect.WorldPosition().y, -40 * 10 / 768.0f, 1e-4f);
}

TEST(CanvasNode, AMissingComponentFailsByNameAndLeavesNothing) {
    const Stage stage({});
    Ref<Button> button;
    SceneObject& canvas = stage.Get<SceneObject>();
    EXPECT_THAT([&] { Mount(Stack("Dialog", {Block("Ok").Into(button)}), canvas); },
                testing::ThrowsMessage<MissingObjectError>(testing::HasSubstr("Canvas/Dialog/Ok has no")));
    EXPECT_TRUE(canvas.Children().empty());
}

TEST(CanvasNode, WhatSaysHiddenStartsHiddenAsATemplateToo) {
    const ObjectTemplate entry{"Hint", [](SceneObject& object) { MountOn(Block("Hint").Hidden(), object); }};
    const Stage stage({});
    EXPECT_FALSE(ObjectTemplate::Instantiate("Hint", &stage.Get<SceneObject>())->IsActiveSelf());
}

TEST(CanvasNode, AnEmbeddedTreeStandsBeforeItsComponentIsCreated) {
    struct Card : Component {
        explicit Card(std::string text) : words(std::move(text)) {}
        Node Tree() { return Stack("Card", {Text("Title", kPlainText).Into(title)}).Size(10, 10); }
        void OnCreate() override { title->SetText(words); }

        std::string words;
        Ref<Label> title;
    };
    const Stage stage({Embed<Card>("First", "Hello").Width(200)});
    EXPECT_TRUE(stage.Drawn().HasText("Hello"));
    EXPECT_EQ(stage.Get("First").Size(), (Vector2{200, 10}));
}

}  // namespace
