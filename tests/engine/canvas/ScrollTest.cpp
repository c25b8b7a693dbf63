#include "engine/canvas/SnapList.h"
#include "engine/canvas/Stage.h"

namespace {

using namespace engine;
using namespace engine::ui;
using namespace test;

class CanvasScroll : public testing::Test {
protected:
    // 400 x 400 in the top left corner, with rows 100 high.
    Node List(int count) {
        Nodes rows;
        for (int row = 0; row < count; ++row) {
            rows.push_back(Block(std::to_string(row), {}, 100).OnClick([this, row] { clicked.push_back(row); }));
        }
        return Scroll("List", Column("Rows", {}, rows).Into(content))
            .At(kTopLeft)
            .Size(400, 400)
            .Add({Block("Bar", 8, kAll).At(kRight).With<Scrollbar>().Add({Block("Thumb")})})
            .Into(list);
    }
    static void Flick(Stage& stage, Vector2 from, Vector2 to) {
        stage.Press(from);
        stage.MoveTo(to, 0.1f);
        stage.Release();
    }
    float Scrolled() const { return content->Offset().y; }

    Ref<ScrollView> list;
    Ref<CanvasRect> content;
    std::vector<int> clicked;
};

TEST_F(CanvasScroll, FollowsTheFingerAndClicksNothing) {
    Stage stage({List(20)});
    stage.Drag({200, 350}, {200, 100});
    stage.RunFor(1);
    EXPECT_NEAR(Scrolled(), 250, 10);
    EXPECT_TRUE(clicked.empty());
    EXPECT_EQ(stage.Drawn().commands.size(), 5u + 2) << "only the rows in sight, the bar and its thumb";

    stage.Tap({200, 100});
    stage.Tap({200, 450});
    EXPECT_EQ(clicked, std::vector{3});
}

TEST_F(CanvasScroll, ASecondFingerDoesNotPullAtIt) {
    Stage stage({List(20)});
    stage.Press({200, 350});
    Input::Post(PointerEvent{PointerEvent::Action::Press, {200, 250}, 7});
    Input::Post(PointerEvent{PointerEvent::Action::Move, {200, 50}, 7});
    stage.RunFrames(3);
    EXPECT_EQ(Scrolled(), 0);
}

TEST_F(CanvasScroll, GlidesAfterAFlickAndAPressOnlyStopsIt) {
    Stage stage({List(100)});
    Flick(stage, {200, 350}, {200, 150});
    stage.RunFor(0.3f);
    EXPECT_GT(Scrolled(), 400);

    stage.Tap({200, 200});
    const float stoppedAt = Scrolled();
    stage.RunFor(1);
    EXPECT_EQ(Scrolled(), stoppedAt);
    EXPECT_TRUE(clicked.empty());
}

TEST_F(CanvasScroll, GivesALittleAtItsEndsAndComesBack) {
    Stage stage({List(6)});
    stage.Press({200, 50});
    stage.MoveTo({200, 700});
    EXPECT_THAT(Scrolled(), testing::AllOf(testing::Lt(-40), testing::Gt(-120)));
    stage.Release();
    stage.RunFor(1);
    EXPECT_EQ(Scrolled(), 0);

    Flick(stage, {200, 350}, {200, 200});
    stage.RunFor(1);
    EXPECT_EQ(Scrolled(), 200);
    EXPECT_EQ(list->NormalizedPosition().y, 0);
}

TEST_F(CanvasScroll, WheelAndBarMoveItAndTheThumbTellsWhere) {
    Stage stage({List(16)});
    Input::Post(PointerEvent{PointerEvent::Action::Move, {200, 200}});
    Input::Post(WheelEvent{-2});
    stage.RunFrames();
    EXPECT_EQ(Scrolled(), 144);
    EXPECT_EQ(stage.Box("List/Bar/Thumb"), (Rect{392, 36, 8, 100}));

    stage.Drag({396, 46}, {396, 160});
    EXPECT_NEAR(Scrolled(), 600, 0.1f);

    stage.Get<Scrollbar>("List/Bar").numberOfSteps = 4;
    stage.Drag({396, 200}, {396, 230});
    EXPECT_NEAR(Scrolled(), 800, 0.1f);
}

TEST_F(CanvasScroll, AListThatShrinksStaysInSightAndLosesItsBar) {
    Stage stage({List(20)});
    stage.Tap("19");
    for (SceneObject* row : content->Object().Children()) row->SetActive(row->SiblingIndex() < 2);
    stage.RunFrames();
    EXPECT_EQ(Scrolled(), 0);
    EXPECT_FALSE(stage.Sees("Bar"));
    EXPECT_EQ(clicked, std::vector{19});
}

TEST_F(CanvasScroll, ASheetIsAsHighAsItsListUntilTheScreenEnds) {
    for (const auto& [rows, height] : {std::pair{2, 260.0f}, {30, 700.0f}}) {
        const Node inner = List(rows).Place([](Placement& placement) { placement = {}; });
        const Stage stage({Column("Sheet", {}, {Block("Title", 100, 60), inner}).At(kCenter).MaxHeight(kAll - 68)});
        EXPECT_EQ(stage.Get("Sheet").Height(), height);
        EXPECT_EQ(stage.Get("Sheet/List").Height(), height - 60);
    }
}

TEST_F(CanvasScroll, EachOfTwoNestedViewsTakesItsOwnDirection) {
    Ref<CanvasRect> strip;
    Stage stage({List(9)});
    Mount(Scroll("Strip", Block("Wide", 2000, 200).Into(strip), Axis::Horizontal), content->Object())
        .SetSiblingIndex(0);
    stage.Drag({300, 150}, {100, 140});
    EXPECT_NEAR(strip->Offset().x, -200, 10);
    EXPECT_EQ(Scrolled(), 0);
    stage.Drag({300, 150}, {290, 50});
    EXPECT_NEAR(Scrolled(), 100, 10);
}

TEST_F(CanvasScroll, ASnapListRestsWithAnItemInTheMiddle) {
    Stage stage({Carousel("Apps")});
    SnapList& apps = stage.Get<SnapList>("Apps");
    std::vector<CanvasRect*> items;
    for (const char* name : {"A", "B", "C", "D"}) {
        items.push_back(&apps.AddItem(CanvasRect::Of(Mount(Block(name, 100, 100), stage.Get<SceneObject>())), 150, 50));
    }
    const auto restsAt = [&](int index) {
        stage.RunFor(1.5f);
        return apps.NearestItem() == items[index] && items[index]->Pen().Bounds().Center() == Vector2{512, 384} &&
               apps.Velocity() == Vector2{};
    };
    EXPECT_TRUE(restsAt(0));
    stage.Drag({600, 100}, {400, 100});
    EXPECT_TRUE(restsAt(1));
    Flick(stage, {600, 100}, {500, 100});
    EXPECT_LT(apps.Velocity().x, 0);
    EXPECT_TRUE(restsAt(2));
    stage.Drag({1000, 100}, {10, 100});
    EXPECT_TRUE(restsAt(3));
    apps.SnapTo(*items[0]);
    EXPECT_TRUE(restsAt(0));

    // A mouse turns whole notches, and a touch pad parts of one.
    for (const auto& [notches, index] : {std::pair{-1.0f, 1}, {-0.5f, 1}, {-0.5f, 2}, {1.0f, 1}}) {
        Input::Post(PointerEvent{PointerEvent::Action::Move, {600, 100}});
        Input::Post(WheelEvent{notches});
        EXPECT_TRUE(restsAt(index)) << notches;
    }
}

}  // namespace
