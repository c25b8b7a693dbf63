#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Dropdown.h"
#include "engine/canvas/Focus.h"
#include "engine/canvas/PointerArea.h"
#include "engine/canvas/Slider.h"
#include "engine/canvas/Stage.h"
#include "engine/canvas/Toggle.h"
#include "engine/core/Errors.h"

namespace {

using namespace engine;
using namespace engine::ui;
using namespace test;
using testing::ElementsAre;

constexpr Vector2 kMiddle{512, 384};

class CanvasPointer : public testing::Test {
protected:
    Node Key(const std::string& name) {
        return Block(name, 100, 100).OnClick([this, name] { heard += name; });
    }

    std::string heard;
};

TEST_F(CanvasPointer, APressGoesToWhatIsOnTopAndBubblesUp) {
    struct Case {
        const char* what;
        Nodes screen;
        const char* heard;
    };
    const auto off = [](Button& button) { button.SetInteractable(false); };
    const auto offGroup = [](CanvasGroup& group) { group.interactable = false; };
    const Case cases[] = {
        {"the later one", {Key("A"), Key("B")}, "B"},
        {"a picture on a button", {Key("A").Add({Block("Sign")})}, "A"},
        {"a button on a button", {Key("A").Add({Key("B")})}, "B"},
        {"a picture over it", {Key("A"), Block("Sheet")}, ""},
        {"a text over it", {Key("A"), Text("Words", kPlainText).Says("Hello")}, "A"},
        {"what lets it through", {Key("A"), Key("B").PassThrough()}, "A"},
        {"what is only faded", {Key("A"), Key("B").Alpha(0)}, "B"},
        {"what is off keeps the press", {Key("A").Add({Key("B").Set<Button>(off)})}, ""},
        {"a group that is off", {Stack("Group", {Key("A")}).Alpha(1).Set<CanvasGroup>(offGroup)}, ""},
        {"what is cut away", {Key("A"), Stack("Hole", {Key("B")}).Size(20, 20).Offset({30, 0}).Clipped()}, "A"},
        {"what has shrunk to nothing", {Key("A"), Key("B").Scaled(0)}, "A"},
        {"what is turned away", {Key("A"), Key("B").Pivot({0.6f, 0.5f}).Size(400, 10).Turned(45)}, "A"},
        {"a nearer canvas inside", {Layer("Inner", depth::kDialog, {Key("A")}), Key("B")}, "A"},
        {"a further one", {Key("A"), Layer("Inner", depth::kGameCanvas, {Key("B")})}, "A"},
    };
    for (const Case& each : cases) {
        heard.clear();
        Stage(each.screen).Tap(kMiddle);
        EXPECT_EQ(heard, each.heard) << each.what;
    }
}

TEST_F(CanvasPointer, CanvasesLieByDepthAndThenByAge) {
    Stage stage({Key("Old")});
    stage.Show("Young", depth::kHostScreen, {Key("Young").Tint(Color::Black())});
    stage.Show("Game", depth::kGameCanvas, {Key("Game")});
    stage.Tap(kMiddle);
    EXPECT_EQ(heard, "Young");
    EXPECT_EQ(stage.Drawn().commands.back().color, Color::Black());

    stage.Show("Cover", depth::kDialog, {}).GetComponent<Canvas>()->SetShieldsCanvases(true);
    EXPECT_THAT(ControlsInReach(), testing::IsEmpty()) << "keys get no further than fingers";
    stage.Tap(kMiddle);
    EXPECT_EQ(heard, "Young");
}

TEST_F(CanvasPointer, TheGameNeverSeesAFingerOrAWheelThatACanvasTook) {
    Stage stage({Key("A")}, {.pointer = PointerKind::Touch});
    int framesSeen = 0;
    stage.AddHooks({.update = [&] {
        framesSeen += !Input::Touches().empty() || Input::MouseButtonDown() || Input::MouseButtonUp() ||
                      Input::AnyKey() || Input::Wheel() != 0;
    }});
    stage.Tap(kMiddle);
    Input::Post(WheelEvent{1});
    stage.RunFrames();
    stage.Drag(kMiddle, {10, 10});
    EXPECT_EQ(framesSeen, 0);

    // One that began beside it stays the game's.
    stage.Press({10, 10});
    stage.MoveTo(kMiddle);
    EXPECT_TRUE(Input::MouseButton());
    stage.Release();
    EXPECT_TRUE(Input::MouseButtonUp());
    EXPECT_EQ(heard, "A");
}

TEST_F(CanvasPointer, AHandRestingOnACanvasLeavesTheGameToAnotherFinger) {
    Stage stage({Key("A")});
    stage.Press(kMiddle);
    Input::Post(PointerEvent{PointerEvent::Action::Press, {10, 10}, 7});
    Input::Post(PointerEvent{PointerEvent::Action::Press, kMiddle, 8});
    stage.RunFrames();
    EXPECT_TRUE(Input::MouseButtonDown());

    Input::Post(PointerEvent{PointerEvent::Action::Release, kMiddle, 8});
    stage.Release();
    EXPECT_EQ(heard, "A") << "two fingers on a button are one click";
}

TEST_F(CanvasPointer, AButtonLooksPressedOnlyWhileLiftingWouldClick) {
    std::vector<bool> pressed;
    Stage stage({Key("A").Look([&](SceneObject&, ControlState state) { pressed.push_back(state.pressed); })});
    stage.Press(kMiddle);
    EXPECT_THAT(pressed, ElementsAre(false, true));
    stage.MoveTo({10, 10});
    stage.MoveTo(kMiddle + Vector2{30, 0});
    stage.Release();
    EXPECT_THAT(pressed, ElementsAre(false, true, false, true, false));
    EXPECT_EQ(heard, "A");
}

TEST_F(CanvasPointer, APressThatIsInterruptedIsNoClick) {
    const std::function<void(Stage&)> interruptions[] = {
        [](Stage&) {
            Input::Post(PointerEvent{PointerEvent::Action::Cancel, kMiddle});
        },
        [](Stage& stage) { stage.Get<SceneObject>("A").SetActive(false); },
        [](Stage& stage) { stage.Get<Button>("A").SetInteractable(false); },
        [](Stage& stage) { stage.Get<Canvas>().SetEnabled(false); },
        [](Stage& stage) { stage.Show("Dialog", depth::kDialog, {Block("Backdrop")}); },
        [](Stage& stage) { Mount(Block("Backdrop"), stage.Get<SceneObject>()); },
    };
    for (int index = 0; const auto& interrupt : interruptions) {
        Stage stage({Key("A")});
        stage.Press(kMiddle);
        interrupt(stage);
        stage.Release();
        EXPECT_EQ(std::exchange(heard, ""), "") << index++;
        EXPECT_FALSE(stage.Get<Button>("A").State().pressed);
    }
}

TEST_F(CanvasPointer, AButtonThatShrinksFromUnderAStillFingerClicks) {
    const auto shrink = [](SceneObject& key, ControlState state) { key.m_LocalScale.x = state.pressed ? 0.9f : 1; };
    Stage({Block("Sheet"), Key("A").Look(shrink)}).Tap(kMiddle + Vector2{48, 0});
    EXPECT_EQ(heard, "A");
}

// Children tap like drummers.
TEST_F(CanvasPointer, ABurstOfTapsPressesNothingThatHasTakenThePlaceOfItsFirstTarget) {
    SceneObject* dialog = nullptr;
    Stage stage({Key("Below"), Key("Open").OnClick([&] { dialog->SetActive(true); })});
    dialog = &stage.Show("Dialog", depth::kDialog, {Block("Overlay").OnClick([&] { dialog->SetActive(false); })});
    dialog->SetActive(false);
    for (int tap = 0; tap < 10; ++tap) stage.Tap(kMiddle);
    EXPECT_EQ(heard, "Open");
    EXPECT_TRUE(dialog->IsActiveSelf());

    stage.RunFor(0.5f);
    for (int tap = 0; tap < 10; ++tap) stage.Tap(kMiddle);
    EXPECT_EQ(heard, "Open");
    EXPECT_FALSE(dialog->IsActiveSelf());
}

TEST_F(CanvasPointer, QuickTapsOnNeighboursAllCount) {
    Stage stage({Key("A").Offset({-50, 0}), Key("B").Offset({50, 0})});
    for (const float x : {-10, 10, 10, -10}) stage.Tap(kMiddle + Vector2{x, 0});
    EXPECT_EQ(heard, "ABBA");
}

TEST_F(CanvasPointer, AClickMayNotUnloadItsSceneAtOnce) {
    const SceneEntry empty{"Empty", [](Scene&) {}};
    Stage stage({Block("A").OnClick([] { Scenes::Load("Empty"); })});
    stage.Tap("A");
    EXPECT_EQ(stage.TakeErrors().size(), 1u);
}

TEST_F(CanvasPointer, AGroupKeepsOneToggleOnAndCodeIsHeardLikeATap) {
    const auto tab = [this](std::string name, bool on) {
        return Block(name, 100, 100).With<Toggle>(on).Set<Toggle>([this, name](Toggle& toggle) {
            toggle.onValueChanged.Add(toggle, [this, name](bool isOn) { heard += (isOn ? "+" : "-") + name; });
        });
    };
    Stage stage({Row("Tabs", {}, {tab("A", true), tab("B", false)}).With<ToggleGroup>()});
    stage.Tap("B");
    stage.Tap("B");
    stage.Get<Toggle>("Tabs/A").SetOn(true);
    EXPECT_EQ(std::exchange(heard, ""), "-A+B-B+A");

    stage.Get<Toggle>("Tabs/B").SetOnWithoutNotify(true);
    EXPECT_FALSE(stage.Get<Toggle>("Tabs/A").IsOn());
    stage.Get<ToggleGroup>("Tabs").allowSwitchOff = true;
    stage.Tap("B");
    EXPECT_EQ(heard, "-B");
}

TEST_F(CanvasPointer, ASliderFollowsTheFingerInWholeSteps) {
    Stage stage({Stack("Rate", {Block("Fill", {}, 16), Block("Handle", 40, 40)})
                     .At(kTopLeft)
                     .Size(400, 48)
                     .With<Slider>(SliderSettings{.min = 1, .max = 5, .wholeNumbers = true})});
    std::vector<float> values;
    stage.Get<Slider>("Rate").onValueChanged.Add(stage, [&](float value) { values.push_back(value); });
    stage.Drag({290, 20}, {900, 300});
    stage.Get<Slider>("Rate").SetValue(2.5f);

    EXPECT_THAT(values, ElementsAre(4, 5, 2));
    EXPECT_EQ(stage.Box("Rate/Fill"), (Rect{0, 16, 100, 16}));
    EXPECT_EQ(stage.Box("Rate/Handle").Center().x, 100);
}

TEST_F(CanvasPointer, AnAreaTakesADragFromTheButtonInIt) {
    Stage stage({Stack("Reel", {Key("A")}).With<PointerArea>()});
    PointerArea& reel = stage.Get<PointerArea>("Reel");
    reel.onDragBegin.Add(stage, [&](const PointerData&) { heard += "("; });
    reel.onDragEnd.Add(stage, [&](const PointerData& at) { heard += at.position.x == 542 ? ")" : "?"; });
    reel.onClick.Add(stage, [&](const PointerData&) { heard += "!"; });

    stage.Drag(kMiddle, kMiddle + Vector2{7, 0});
    stage.Drag(kMiddle, kMiddle + Vector2{30, 0});
    stage.Tap({10, 10});
    EXPECT_EQ(heard, "A()!");
}

TEST_F(CanvasPointer, ADropdownOpensWhereThereIsRoomAndClosesOnAChoice) {
    Stage stage({Stack("Server", {Text("Caption", kPlainText)}).At(kBottom).Size(200, 56).With<Dropdown>().Clipped()});
    Dropdown& server = stage.Get<Dropdown>("Server");
    std::vector<std::string> options;
    for (char name = 'a'; name <= 'z'; ++name) options.emplace_back(1, name);
    server.SetOptions(options);
    server.onValueChanged.Add(stage, [&](int index) { heard += options[index]; });

    stage.Tap("Server");
    EXPECT_EQ(stage.Box("Options/Sheet"), (Rect{412, 0, 200, 712}));
    EXPECT_THAT(stage.ScreenFaults(), testing::IsEmpty());
    stage.Tap("Options/y");
    EXPECT_EQ(stage.TextOf("Server"), "y");

    stage.Tap("Server");
    stage.Tap("Outside");
    EXPECT_FALSE(server.IsOpen());
    EXPECT_EQ(heard, "y");
}

TEST_F(CanvasPointer, AnOpenDropdownGoesWithItsDialog) {
    Stage stage({Layer("Dialog", depth::kDialog, {Block("Class", 200, 56).With<Dropdown>()})});
    stage.Get<Dropdown>("Dialog/Class").SetOptions({"3A", "3B"});
    stage.Tap("Class");
    stage.Get<Canvas>("Dialog").SetEnabled(false);
    stage.RunFrames();
    EXPECT_FALSE(stage.Sees("Options"));
}

}  // namespace
