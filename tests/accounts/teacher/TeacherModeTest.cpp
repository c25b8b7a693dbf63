/*
 * Covers the teacher mode from its codes up to the lock and keypad on the screen. The first tests
 * use the mode directly with a file store: a code is checked against the current index, and the
 * index and the active flag live in a state that is saved. Next comes the list of codes read from
 * the deployment, where those the keypad could never complete are dropped. The last group taps and
 * types on a stage, where the lock asks the gate, the gate opens the keypad, and a matching code
 * ends the request.
 */
#include <fmt/ranges.h>
#include <gmock/gmock.h>

#include "accounts/support/SchoolStage.h"
#include "accounts/teacher/TeacherAccessInstallers.h"
#include "accounts/teacher/TeacherCodeView.h"
#include "accounts/teacher/TeacherModeToggle.h"
#include "accounts/teacher/TeacherModeViewController.h"
#include "engine/tasks/Waits.h"
#include "framework/kit/Kit.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"
#include "framework/settings/Deployment.h"

namespace {

using namespace accounts;
using namespace engine;
using engine::ui::Embed;
using engine::ui::Node;
using testing::ElementsAre;

const TeacherMode::Settings kCodes{.codes = {4186, 7352, 9027}};

class TeacherCodes : public testing::Test {
protected:
    // Builds a new mode on the same store, as a fresh start of the program would, so what an
    // earlier mode has stored is found again.
    TeacherMode Start() {
        TeacherMode mode(store, &kCodes);
        mode.Initialize();
        return mode;
    }

    test::TestBench bench;
    framework::JsonUtilitySerializor serializer;
    // Takes the serializer and the bench's folder, so both have to be declared before it.
    framework::FileBaseStorageWithId store{serializer, bench.UserFolder() / "app.json", "app"};
};

TEST_F(TeacherCodes, RotateFromTheCurrentOneOnwardsAndTheLastBeginsAnew) {
    struct Try {
        int index;
        int code;
        bool opens;
        int indexAfter;
    };
    // Codes from the current index to the end are accepted, earlier ones are not. The index moves
    // to the code that matched, and the last goes back to 0: from 1, 4186 fails, 7352 stays at 1
    // and 9027 gives 0. An index past the end counts as the last one, so with 3 only 9027 opens. A
    // refused code leaves the stored index alone, even one that is out of range.
    for (const auto& [index, code, opens, indexAfter] :
         {Try{0, 4186, true, 0}, Try{0, 7352, true, 1}, Try{0, 9027, true, 0}, Try{0, 418, false, 0},
          Try{1, 4186, false, 1}, Try{1, 7352, true, 1}, Try{1, 9027, true, 0},
          // As if the list had become shorter.
          Try{3, 7352, false, 3}, Try{3, 9027, true, 0}, Try{2147483647, 4186, false, 2147483647}}) {
        TeacherMode mode = Start();
        mode.SetCurrentCode(index);
        EXPECT_EQ(mode.CheckCode(code), opens) << index << " " << code;
        EXPECT_EQ(mode.GetState()->currentCodeIndex, indexAfter) << index << " " << code;
    }
    // Without settings there are no codes, so nothing opens.
    EXPECT_FALSE(TeacherMode(store, nullptr).CheckCode(0));
}

TEST_F(TeacherCodes, TheRightOneSwitchesTheModeOnAndAWrongOneLeavesItAsItIs) {
    TeacherMode mode = Start();
    std::string story;
    mode.onTeacherModeChanged.Add(bench, [&](bool isActive) { story += isActive ? "on " : "off "; });
    EXPECT_FALSE(mode.TryToActivate(1));
    EXPECT_TRUE(mode.TryToActivate(4186));
    // The mode is already on, so even a wrong code reports success, and no second change is
    // announced.
    EXPECT_TRUE(mode.TryToActivate(1));
    mode.Quit();
    mode.ForceActivation();
    const auto other = std::make_shared<TeacherMode::State>();
    other->currentCodeIndex = 1;
    // The new state isn't active, so replacing the old one switches the mode off and is announced
    // too. That is the last "off" of the story.
    mode.SetState(other);
    EXPECT_EQ(story, "on off on off ");
    store.Save();
    // Reads the file back, so the comparison below is with what was written and not with the
    // object still in memory.
    store.Load();
    EXPECT_EQ(*Start().GetState(), *other);
}

TEST_F(TeacherCodes, OutliveTheProgramAndABrokenStore) {
    TeacherMode before = Start();
    before.SetCurrentCode(1);
    before.SetActive(true);
    store.Save();
    store.Load();
    EXPECT_TRUE(Start().Active());
    // The index counts from 0 but is shown from 1: index 1 gives 2.
    EXPECT_EQ(Start().GetHumanizedCodeIndex(), ": 2");

    // A null entry stands for a broken store. The next start logs one error, begins inactive and
    // puts a new state in its place.
    store.Set(TeacherMode::storageKey, nullptr);
    EXPECT_FALSE(Start().Active());
    EXPECT_THAT(bench.TakeErrors(),
                ElementsAre("engine::InvalidOperationError: BugFix: null accounts::TeacherModeState"));
    EXPECT_NE(store.Get(TeacherMode::storageKey), nullptr);
}

TEST(TeacherCodesOfADeployment, AreThoseThatCanBeTypedOrElseTheShippedOnes) {
    test::TestBench bench;
    struct Row {
        const char* named;
        std::vector<int> kept;
    };
    // Zero and negative codes are dropped. So is a code that begins with another one, in whichever
    // order they stand, because the keypad would already react to the shorter: 31 ends the entry
    // before 3141 is complete. If none is left, the shipped codes are used.
    for (const auto& [named, kept] :
         {Row{"[3141, 2718]", {3141, 2718}}, Row{"[31415, 2718]", {31415, 2718}}, Row{"[0, 3141, -5]", {3141}},
          Row{"[3141, 31]", {31}}, Row{"[31, 2718, 3141]", {31, 2718}}, Row{"[0]", kCodes.codes},
          Row{"[-5]", kCodes.codes}, Row{"[]", kCodes.codes}}) {
        const std::size_t logged = bench.Logs().size();
        // Doubled braces are literal ones for fmt, and the single pair takes the list.
        framework::Deployment::Use(fmt::format(R"({{"TeacherAccess": {{"codes": {}}}}})", named));
        EXPECT_EQ(TeacherAccessScriptableInstaller().settings.codes, kept) << named;
        // Joins the kept codes in the same spelling as the input, so the texts differ exactly when
        // something was dropped or replaced. Only then may there be a new log entry.
        EXPECT_EQ(bench.Logs().size() > logged, fmt::format("[{}]", fmt::join(kept, ", ")) != named) << named;
    }
    framework::Deployment::Use(R"({"TeacherAccess": {"codes": [3141, 31]}})");
    // The deployment is read when the installer is built, so it has to be set before this line.
    const TeacherAccessScriptableInstaller said;
    EXPECT_THAT(bench.Logs().back().message, testing::HasSubstr("codes[0] can't be typed, and is left out: another"));
}

// The lock in the corner, with the keypad that it opens.
class TeacherGate : public testing::Test {
protected:
    static void BindServices(Container& container) {
        const auto serializer = std::make_shared<framework::JsonUtilitySerializor>();
        // The storage is given only a dereferenced serializer, and the local pointer ends with
        // this function, so the container holds on to it.
        container.BindInstance(serializer);
        container.BindInstance(std::make_shared<framework::FileBaseStorageWithId>(*serializer, "unsaved.json", "app"))
            .OnlyAs<framework::IFullDataStorage>();
        TeacherAccessScriptableInstaller(kCodes).Install(container);
    }

    static Node Screen() {
        return framework::kit::ScreenLayer("Screen", {Embed<TeacherModeToggle>("Toggle").At(kTopRight, {-16, -16}),
                                                      Embed<TeacherCodeView>("Keypad")})
            .With<TeacherAccessContext>()
            .Set<TeacherAccessContext>([](TeacherAccessContext& context) {
                // The context and the keypad are parts of the same layer, so the keypad is looked
                // up from the context's own object.
                context.teacherCodeView = context.Object().GetComponentInChildren<TeacherCodeView>();
            });
    }

    void Type(std::string_view digits) {
        // Each digit is a button of its own, found by its path, such as Keys/4.
        for (const char digit : digits) stage.Tap("Keys/" + std::string(1, digit));
    }

    void TapLock() {
        stage.Tap("Toggle");
        // Gives the keypad time to finish appearing or going away before the test goes on.
        stage.RunFor(0.3f);
    }

    test::SchoolStage stage{{Screen()}, BindServices};
    TeacherMode& mode = stage.Get<TeacherMode>();
};

TEST_F(TeacherGate, OpensAtTheLastDigitAndClosesWithoutACode) {
    TapLock();
    Type("4186");
    // Checked before any more time has passed: the last digit is enough, with no key to confirm.
    EXPECT_TRUE(mode.Active());
    stage.RunFor(0.3f);
    EXPECT_FALSE(stage.Sees("Keypad"));
    // While the mode is on, a tap on the lock switches it off directly, without asking for a code.
    TapLock();
    EXPECT_FALSE(mode.Active());
    EXPECT_THAT(stage.analytics->Take(),
                ElementsAre("Toggle Teacher Mode enable=True", "Toggle Teacher Mode enable=False"));
}

TEST_F(TeacherGate, ForgetsAWrongCodeAndSaysNothingOfIt) {
    TapLock();
    Type("123456");
    // Six digits were typed but five are kept, and none of them opened anything or gave a message.
    EXPECT_EQ(stage.TextOf("Dots"), "●●●●●");
    stage.Tap("Delete");
    Type("73");
    stage.Tap("Close");
    stage.RunFor(0.3f);
    EXPECT_FALSE(mode.Active());
    TapLock();
    // The digits left at closing are gone when the keypad opens again.
    EXPECT_EQ(stage.TextOf("Dots"), "");
    // The second code matches and moves the index to 1, which the keypad later shows as teacher
    // code 2.
    Type("7352");
    stage.RunFor(0.3f);
    mode.Quit();
    // Empties the recorded events; the result isn't needed here.
    stage.analytics->Take();
    TapLock();
    EXPECT_EQ(stage.TextOf("Explanation"), "Teacher code: 2");
}

TEST_F(TeacherGate, OpensToAKeyboardToo) {
    // Typed before the keypad is open, a right code has no effect.
    stage.Type("4186");
    TapLock();
    stage.Type("73");
    // Backspace clears the whole entry, not one digit. After it come 4, 1 and 8, while the x is
    // ignored, which makes three dots, and the 6 completes 4186.
    stage.PressKey(Key::Backspace);
    stage.Type("4x18");
    EXPECT_EQ(stage.TextOf("Dots"), "●●●");
    stage.Type("6");
    EXPECT_TRUE(mode.Active());
}

TEST_F(TeacherGate, TheSpaceBarPutsTheKeypadAwayWithItsRequest) {
    TapLock();
    stage.PressKey(Key::Space);
    stage.RunFor(0.3f);
    EXPECT_FALSE(stage.Sees("Keypad"));
    EXPECT_FALSE(mode.Active());
}

TEST_F(TeacherGate, TheLastOfSeveralRequestsHasTheKeypad) {
    auto& gate = stage.Get<TeacherModeViewController>();
    const Task<bool> first = IsAccessGranted(gate, {});
    // A new request takes the keypad over and ends the one before it with false at once, without a
    // frame being run.
    const Task<bool> second = IsAccessGranted(gate, {});
    EXPECT_TRUE(first.IsDone());
    EXPECT_FALSE(first.Result());
    stage.RunFor(0.3f);
    Type("4186");
    EXPECT_TRUE(stage.Await(second));
    // The gate only looks at codes.
    EXPECT_FALSE(mode.Active());
}

TEST_F(TeacherGate, EndsWithItsScene) {
    const Task<bool> request = IsAccessGranted(stage.Get<TeacherModeViewController>(), {});
    stage.RunFrames(2);
    // Nobody has typed or closed anything, so the request can only be finished by the unloading.
    // Otherwise its caller would wait for ever.
    Scenes::Unload(*Scenes::Find("SchoolStage"));
    EXPECT_TRUE(request.IsDone());
}

}  // namespace
