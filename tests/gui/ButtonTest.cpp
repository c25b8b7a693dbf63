/*
 * Taps, holds and drags a pointer over buttons and records every down, up and exit they report,
 * once with a mouse and once with a finger. The fixture hooks the shared ButtonManager into the
 * bench's update and GUI steps, so running frames is what turns pointer input into events. Heard
 * runs a few more frames, then hands the record over and empties it. The last two tests change the
 * set of buttons while it is in use.
 */
#include <gmock/gmock.h>

#include "engine/support/TestBench.h"
#include "gui/input/MouseController.h"
#include "gui/screen/ScreenManager.h"
#include "gui/widgets/ButtonManager.h"

namespace gui {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr Vector2 kInside{512, 384};
constexpr Vector2 kOutside{600, 384};

class Buttons : public testing::TestWithParam<PointerKind> {
protected:
    Buttons() {
        manager.AddButton(button);
        bench.AddHooks({.update = [this] { manager.Update(); }, .onGUI = [this] { manager.OnGUI(); }});
        bench.RunFrames();
    }

    ButtonPtr MakeButton(const std::string& name) {
        auto made = std::make_shared<CVButton>(name, Vector2{0.5f, 0.5f}, Vector2{64, 64});
        made->InputDown.Add(bench, [this, name] { m_Heard.push_back(name + " down"); });
        made->InputUp.Add(bench, [this, name] { m_Heard.push_back(name + " up"); });
        made->OnInputExit.Add(bench, [this, name] { m_Heard.push_back(name + " exit"); });
        return made;
    }

    std::vector<std::string> Heard() {
        bench.RunFrames(3);
        return std::exchange(m_Heard, {});
    }

    // Must stay above the button: members are built in this order, and MakeButton already needs
    // the bench.
    test::TestBench bench{{.pointer = GetParam()}};
    ButtonManager& manager = ButtonManager::Instance();
    ButtonPtr button = MakeButton("A");

private:
    std::vector<std::string> m_Heard;
};

INSTANTIATE_TEST_SUITE_P(WithMouseAndFinger, Buttons, testing::Values(PointerKind::Mouse, PointerKind::Touch));

TEST_P(Buttons, OnlyAPressThatBeginsAndEndsInsideCounts) {
    bench.Tap(kInside);
    EXPECT_THAT(Heard(), ElementsAre("A down", "A up"));
    // Leaving ends the press for good: coming back inside brings neither a new down nor an up.
    bench.Finger().Press(kInside).MoveTo(kOutside).MoveTo(kInside).Release();
    bench.RunFinger();
    EXPECT_THAT(Heard(), ElementsAre("A down", "A exit"));
    bench.Drag(kOutside, kInside);
    EXPECT_THAT(Heard(), IsEmpty());
}

TEST_P(Buttons, HoldingRepeatsAfterASecond) {
    int repeats = 0;
    button->Input.Add(bench, [&] { ++repeats; });
    bench.Press(kInside);
    // At 60 frames a second this is just under a second. After 70 frames about ten have passed the
    // mark, with one repeat in each.
    bench.RunFrames(59);
    EXPECT_EQ(repeats, 0);
    bench.RunFrames(11);
    EXPECT_NEAR(repeats, 10, 1);
}

TEST_P(Buttons, AreDeafWhenGreyedHiddenOffOrUnderAPopup) {
    // Each flag is flipped to the state that deafens the button and then back. The last one is
    // static, so the tests that follow depend on its being restored.
    for (bool* flag : {&button->m_Greyed, &button->m_Visible, &button->m_Activated, &MouseController::m_InputBlocked}) {
        *flag = !*flag;
        bench.Tap(kInside);
        EXPECT_THAT(Heard(), IsEmpty());
        *flag = !*flag;
    }
}

TEST_P(Buttons, FollowAResize) {
    button->m_Position = {1, 1};
    button->m_BtPixelInset = {-32, -32};
    bench.Resize(1920, 1080);
    ScreenManager::DetectResolution();
    // The width grew from 1024 to 1920, a scale of 1.875: the size 64 becomes 120 and the inset
    // -32 becomes -60. The centre is at 1920 - 60 = 1860, so the left edge is at 1800.
    EXPECT_EQ(button->GetTrueRect(), (Rect{1800, 960, 120, 120}));
    bench.Tap({1805, 965});
    EXPECT_THAT(Heard(), ElementsAre("A down", "A up"));
}

TEST_P(Buttons, AHandlerMayReplaceEveryButtonIncludingItsOwn) {
    manager.AddButton(MakeButton("B"));
    const std::weak_ptr<CVButton> watched = button;
    // Gives up the fixture's own reference, so that nothing here keeps the button alive while its
    // handler clears the manager.
    std::exchange(button, nullptr)->InputUp.Add(bench, [&] {
        manager.ClearAllButtons();
        manager.ClearCache();
        EXPECT_FALSE(watched.expired());
        EXPECT_TRUE(manager.AddButton(MakeButton("A")));
    });
    bench.Tap(kInside);
    // Both buttons lie on the same spot and hear the press, but A's handler removes B before its
    // up, and the new A does not hear the old press.
    EXPECT_THAT(Heard(), ElementsAre("A down", "B down", "A up"));
    EXPECT_TRUE(watched.expired());
    EXPECT_EQ(manager.Buttons().size(), 1u);
}

TEST_P(Buttons, ANameIsTakenUntilTheRemovalIsCarriedOut) {
    manager.AddButton(MakeButton("Waiting"));
    manager.ClearAllButtons();
    EXPECT_FALSE(manager.AddButton(MakeButton("A")));
    EXPECT_FALSE(manager.AddButton(MakeButton("Waiting")));
    // The very button that waits for its removal may come back under its name. It then stands
    // behind "Waiting", which was added before the clearing and outlives it.
    EXPECT_TRUE(manager.AddButton(button));
    bench.RunFrames();
    EXPECT_THAT(manager.Buttons(), ElementsAre(manager.GetButton("Waiting"), button));
}

}  // namespace
}  // namespace gui
