/*
 * Drives small controls as a user would, with taps, keys and held presses on a stage, and reads
 * back the letters, scales or events that result. Two fixtures look up their control in the scene
 * that their stage has built, while the later tests set up a stage of their own. Time passes when
 * the stage runs, so the lengths of the waits decide in which state a control is checked.
 */
#include <gmock/gmock.h>

#include "accounts/dialogs/CodeInputView.h"
#include "accounts/dialogs/ExceptionThrower.h"
#include "accounts/dialogs/SmallControls.h"
#include "accounts/support/SchoolStage.h"
#include "engine/app/Application.h"
#include "framework/kit/Kit.h"

namespace {

using namespace accounts;
using namespace engine;
using namespace framework::kit;
using testing::ElementsAre;

class ClassCodeBoxes : public testing::Test {
protected:
    // Each box as its letter, "_" for the cursor in an empty one, "." for an empty one; then whether it can be sent.
    std::string Boxes() {
        std::string shown;
        for (const CodeInputItemView* box : code.Object().GetComponentsInChildren<CodeInputItemView>()) {
            const bool isSelected = box->State() == CodeElementState::Selected;
            shown += box->Content().empty() ? (isSelected ? "_" : ".") : box->Content();
            if (box->State() == CodeElementState::SelectedAndFulfilled) shown += "<";
        }
        // With five letters the last box is selected and fulfilled, which adds "<", and the button
        // can be pressed, which adds "!": "AB1XY<!".
        return shown + (Node::Get<Button>(code.Object(), "Validate").IsInteractable() ? "!" : "");
    }

    // Must stay before code, which is looked up in the scene that the stage creates.
    test::SchoolStage stage{{Layer("Screen", depth::kHostScreen, {Embed<CodeInputView>("Code").At(kCenter)})}};
    CodeInputView& code = *Scenes::FindComponent<CodeInputView>();
};

TEST_F(ClassCodeBoxes, FollowWhatIsTyped) {
    std::vector<std::string> sent;
    code.OnValidateInputCode.Add(stage, [&](const std::string& text) { sent.push_back(text); });
    EXPECT_EQ(Boxes(), ".....");
    stage.Tap("FocusArea");
    stage.RunFrames();
    EXPECT_EQ(Boxes(), "_....");
    // Small letters become capitals and the dash is dropped, so three boxes are filled and the
    // cursor waits in the fourth.
    stage.Type("ab-1");
    EXPECT_EQ(Boxes(), "AB1_.");
    // Two boxes are left, so "x" and "y" go in and "z" is lost.
    stage.Type("xyz");
    EXPECT_EQ(Boxes(), "AB1XY<!");
    stage.PressKey(Key::Backspace);
    EXPECT_EQ(Boxes(), "AB1X_");
    stage.Type("z");
    stage.Tap("Validate");
    stage.RunFrames();
    EXPECT_THAT(sent, ElementsAre("AB1XZ"));
    // The button disappears once the code is sent. Reinitialize brings it back and empties the
    // code.
    EXPECT_FALSE(stage.Sees("Validate"));

    code.Reinitialize();
    stage.RunFrames();
    EXPECT_EQ(code.Code(), "");
    EXPECT_TRUE(stage.Sees("Validate"));
}

TEST_F(ClassCodeBoxes, OnlyTheLetterThatArrivesPops) {
    code.SetCode("AB");
    // Lets the pops of "A" and "B" end first, so that a changed scale can come from the step to
    // "AC" alone.
    stage.RunFor(0.5f);
    code.SetCode("AC");
    // Two frames are few enough to catch the second box in the middle of its pop.
    stage.RunFrames(2);
    const auto boxes = code.Object().GetComponentsInChildren<CodeInputItemView>();
    EXPECT_EQ(boxes[0]->Object().m_LocalScale.x, 1);
    EXPECT_NE(boxes[1]->Object().m_LocalScale.x, 1);
}

// A button in a corner that has to be held for a second.
class HeldButton : public testing::Test {
protected:
    // Presses the button where it is drawn and lets the time pass before letting go, so seconds is
    // the length of the hold.
    void Hold(float seconds) {
        stage.Press(stage.Drawn().Pictures("RoundDanger").front().rect.Center());
        stage.RunFor(seconds);
        stage.Release();
    }

    test::SchoolStage stage{
        {Layer("Screen", depth::kHostScreen,
               {RoundButton("Reset", Tone::Danger, "Icons/Reset").At(kCenter).With<TimedButton>(1.0f)})}};
    TimedButton& button = *Scenes::FindComponent<TimedButton>();
    std::string story;
    const Subscription listening[3] = {
        button.TimerStart.Subscribe([this](TimedButton&) { story += "start "; }),
        button.TimerEnd.Subscribe([this](TimedButton&) { story += "end "; }),
        button.TimerReset.Subscribe([this](TimedButton&) { story += "reset "; }),
    };
};

TEST_F(HeldButton, FiresOnceWhenItIsHeldLongEnough) {
    Hold(0.6f);
    // It has drained by a half when it is pressed again.
    stage.RunFor(0.3f);
    // About 0.3 is left of the first hold, and 0.6 more makes 0.9, still short of the one second.
    // Without the draining it would be 1.2 and the button would fire.
    Hold(0.6f);
    EXPECT_EQ(std::exchange(story, {}), "start reset start reset ");
    Hold(1.5f);
    // The button has already fired and was not reset, so this long hold starts but does not end a
    // second time.
    Hold(1.5f);
    EXPECT_EQ(std::exchange(story, {}), "start end start ");
}

TEST_F(HeldButton, MayStartAfresh) {
    // With this set, the button resets itself after firing, so the next hold can fire again.
    button.resetOnEnd = true;
    Hold(1.5f);
    Hold(1.5f);
    EXPECT_EQ(story, "start end reset start end reset ");
}

TEST(SmallControls, AButtonJumpsWhenItIsPressedAndMayEndTheProgram) {
    Ref<Button> quit;
    test::SchoolStage stage({Layer("Screen", depth::kHostScreen,
                                   {PrimaryButton("Quit", "").At(kCenter).Into(quit).With<ButtonPunchScale>()})});
    // Done after the stage is built, because quit is empty until then.
    quit->Object().AddComponent<AppQuitButtonController>().button = quit;
    stage.RunFor(0.3f);
    const Vector3 size = quit->Object().m_LocalScale;
    stage.Tap("Quit");
    EXPECT_TRUE(Application::IsQuitting());
    // After 0.1 seconds the button is still in its jump. Half a second later it must be back at
    // exactly the size it had before.
    stage.RunFor(0.1f);
    EXPECT_NE(quit->Object().m_LocalScale, size);
    stage.RunFor(0.5f);
    EXPECT_EQ(quit->Object().m_LocalScale, size);
}

TEST(SmallControls, TheFullScreenHasNoButtonOnADesktopAndTurnsItsCornersWhereItHas) {
    test::SchoolStage stage(
        {Layer("Screen", depth::kHostScreen, {Stack("FullScreen").Fill().With<FullScreenToggle>(), Stack("Corner")})});
    stage.RunFrames();
    EXPECT_FALSE(stage.Sees("FullScreen"));
    // The embedded toggle is hidden here, so a second one on an object of its own is called
    // directly.
    auto& toggle = Scenes::Active().CreateObject("Elsewhere").AddComponent<FullScreenToggle>();
    const Ref<SceneObject> corner = SceneObject::Find("Screen/Corner");
    toggle.corners = {corner};
    // The display starts in a window. The first call fills the screen and mirrors the corner with
    // an x scale of -1, and the second undoes both.
    for (const bool isFull : {true, false}) {
        stage.Await(toggle.Toggle());
        EXPECT_EQ(Display::IsFullscreen(), isFull);
        EXPECT_EQ(corner->m_LocalScale.x, isFull ? -1 : 1);
    }
}

TEST(ExceptionThrower, TakesTenQuickTaps) {
    test::SchoolStage stage({Layer("Screen", depth::kHostScreen,
                                   {Stack("Corner")
                                        .Fill()
                                        .With<ExceptionThrower>()
                                        .With<ExceptionThrowerController>()
                                        .Set<ExceptionThrowerController>([](ExceptionThrowerController& gesture) {
                                            gesture.exceptionThrower =
                                                gesture.Object().GetComponent<ExceptionThrower>();
                                        })})});
    const auto tap = [&](int times) {
        for (int i = 0; i < times; ++i) stage.Tap(Vector2{500, 400});
    };
    tap(9);
    // The pause breaks the series. If the count went on, the next nine taps would reach ten and
    // raise the errors too early.
    stage.RunFor(0.3f);
    tap(9);
    EXPECT_TRUE(stage.TakeErrors().empty());
    // The tenth tap since the pause. It raises two errors, and the frames that follow give the one
    // from the coroutine time to arrive.
    tap(1);
    stage.RunFrames(3);
    EXPECT_THAT(stage.TakeErrors(),
                ElementsAre("engine::Error: Test throw Exception", "engine::Error: Test throw Coroutine Exception"));
}

}  // namespace
