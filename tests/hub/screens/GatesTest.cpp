// What keeps children out of the places for adults.

#include <gmock/gmock.h>

#include "engine/core/Strings.h"
#include "engine/core/Unicode.h"
#include "engine/graphics/Texture.h"
#include "framework/kit/Kit.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/screens/dialogs/ParentGateController.h"
#include "hub/screens/dialogs/ParentsGateDialog.h"
#include "hub/screens/dialogs/URLButton.h"
#include "hub/support/HubBench.h"
#include "profiles/cloud/DateTime.h"

namespace {

using namespace engine;
using namespace hub;
using testing::ElementsAre;
using testing::IsEmpty;

// Tries the two gates for adults: the dialog that asks for a year of birth, and the scene that
// asks for a button of a certain colour and shape. The constructor adds the provider from which
// the manager gets the year dialog. OpenYearGate opens it with two callbacks that write "in" or
// "out" to outcome. The tests type years counted back from today, so their results do not shift
// with the calendar.
class GatesTest : public testing::Test {
protected:
    GatesTest() { bench.Manager().Object().AddComponent<ParentsGateDialogProvider>(); }

    void OpenYearGate() {
        bench.Manager().GoTroughParentGate([this] { outcome = "in"; }, [this] { outcome = "out"; });
        bench.RunFor(0.3f);
        // Cleared after the opening, so outcome and events hold what the test itself brings about.
        outcome.clear();
        bench.analytics->events.clear();
    }

    // Subtracts from the current calendar year and ignores month and day. In 2030, YearsAgo(18)
    // gives "2012".
    static std::string YearsAgo(int years) {
        using namespace std::chrono;
        const year_month_day today(floor<days>(profiles::DateTime::Now().clock));
        return std::to_string(static_cast<int>(today.year()) - years);
    }

    test::HubBench bench;
    std::string outcome;
};

TEST_F(GatesTest, TheYearOfBirthDecides) {
    struct Row {
        std::string year;
        bool confirms;
        const char* outcome;
    };
    // Ages from 18 to 149 pass, 17 and 150 do not. Four digits decide without Return. Two digits
    // wait for Return and then fail, an empty field decides nothing even then. In "19a87" the
    // letter is left out and 1987 remains.
    const Row rows[] = {
        {YearsAgo(18), false, "in"},
        {YearsAgo(17), false, "out"},
        {YearsAgo(149), false, "in"},
        {YearsAgo(150), false, "out"},
        {"12", false, ""},
        {"12", true, "out"},
        {"", true, ""},
        {"19a87", false, "in"},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(row.year);
        OpenYearGate();
        bench.Type(row.year);
        if (row.confirms) bench.PressKey(Key::Return);
        bench.RunFor(0.3f);
        EXPECT_EQ(outcome, row.outcome);
        // Rows without an outcome leave their gate open, and it would stand in the way of the next
        // one.
        bench.Manager().UserDialogManager->DestroyAllRequests();
        bench.RunFor(1);
    }
}

TEST_F(GatesTest, OnlyTheCrossLeadsBackAndItAnswersOnce) {
    OpenYearGate();
    bench.PressKey(Key::Escape);
    EXPECT_TRUE(bench.Sees("ParentsGateDialog"));
    // The cross is quicker than the answer to the year.
    bench.Tap("Year");
    bench.Type(YearsAgo(40));
    // After two frames the year has been accepted but the answer is not out yet, and the cross
    // gets in between.
    bench.RunFrames(2);
    bench.Tap("Close");
    EXPECT_EQ(outcome, "out");
    bench.RunFor(1);
    // The accepted year may not turn "out" into "in" afterwards, although the events show that
    // both happened.
    EXPECT_EQ(outcome, "out");
    EXPECT_THAT(bench.analytics->events,
                ElementsAre("Parent Gate Passed Age Validation", "Parent Gate Closed Without Verifying Age"));
}

TEST_F(GatesTest, OnlyAnAdultIsLedToAPageInTheHubsLanguage) {
    bench.Manager().LocalizationProvider->Settings().SelectLocale("fr");
    Mount(framework::kit::ScreenLayer("Canvas", {ui::Stack("Prices").At(kCenter).Size(200, 80).With<URLButton>(
                                                    "https://maker.example/help", "#prices")}),
          Scenes::Active());
    // The child of 10 opens no page. The adult of 40 brings the count to 1.
    for (const auto& [age, pages] : {std::pair{10, 0u}, {40, 1u}}) {
        bench.RunFor(1);
        bench.Tap("Prices");
        bench.RunFor(0.3f);
        bench.Type(YearsAgo(age));
        bench.RunFor(0.3f);
        EXPECT_THAT(bench.pages, testing::SizeIs(pages));
    }
    // The language goes into the query, so it has to stand before the "#prices" fragment.
    EXPECT_EQ(bench.pages.back(), "https://maker.example/help?lang=fr#prices");
}

// A screen keyboard whose state the test sets by hand. It starts visible and not done.
struct TouchKeyboard : IScreenKeyboard {
    bool IsVisible() const override { return isVisible; }
    bool IsDone() const override { return isDone; }
    void Close() override { isVisible = false; }

    bool isVisible = true;
    bool isDone = false;
};

TEST_F(GatesTest, AKeyboardOnTheScreenLeavesTheYearInSightAndItsDoneKeyConfirms) {
    OpenYearGate();
    TouchKeyboard keyboard;
    Scenes::FindComponent<ParentsGateDialog>()->keyboard = &keyboard;
    // The upper edge of the panel. A smaller value is higher on the screen.
    const auto top = [] { return CanvasRect::Of(*SceneObject::Find("Panel")).Pen().Bounds().y; };
    EXPECT_GT(top(), 100);
    bench.RunFor(0.3f);
    // With the keyboard visible the panel slides up to about 8 from the top.
    EXPECT_NEAR(top(), 8, 1);

    keyboard.isDone = true;
    bench.PressKey(Key::Return);
    bench.RunFor(0.6f);
    // No year was typed. Return alone decides nothing on an empty field, as the table above shows,
    // but with the keyboard done it sends the visitor out.
    EXPECT_EQ(outcome, "out");
}

TEST_F(GatesTest, ExactlyOneButtonHasTheColourAndTheShapeThatAreAskedFor) {
    // Ties the colour words of the instruction to the colours of the buttons. Each button's colour
    // must be listed, because the search result below is used without a check.
    const std::map<std::string, Color> colors{{"RED", Color::FromHex(0xf03c46)},
                                              {"BLUE", Color::FromHex(0x2f5cc4)},
                                              {"GREEN", Color::FromHex(0x4fc060)},
                                              {"YELLOW", Color::FromHex(0xffd83a)}};
    Scenes::Load("TovariFamilyParentGate");
    bench.RunFor(0.5f);
    auto& controller = *Scenes::FindComponent<ParentGateController>();
    bool passed = false;
    controller.Launch(bench.Manager(), std::make_shared<ParentGateScreenLaunchData>(false))
        .Add(bench, [&](const ScreenCompletionPtr&) { passed = true; });
    bench.RunFor(0.5f);
    EXPECT_FALSE(bench.Sees("Close"));
    bench.analytics->events.clear();

    // Nineteen wrong taps, then the right one. The instruction and the buttons are read anew in
    // each round, since a wrong tap may change them.
    for (int i = 0; i < 20; ++i) {
        const std::string text = bench.TextOf("Instruction");
        // Collects the buttons that match in both colour and shape, while wrong keeps the last one
        // that does not.
        std::vector<std::string> right;
        std::string wrong;
        for (ParentGateButton* button : controller.Object().GetComponentsInChildren<ParentGateButton>()) {
            const bool hasShape = Contains(text, "<b>" + Unicode::ToUpper(button->Shape()->Name()) + "</b>");
            const auto color = std::ranges::find(colors, button->Color(), &std::pair<const std::string, Color>::second);
            const bool hasColor = Contains(text, "<b>" + color->first + "</b>");
            (hasShape && hasColor ? right.emplace_back() : wrong) = button->Object().Name();
        }
        ASSERT_EQ(right.size(), 1u) << text;
        EXPECT_FALSE(passed);
        bench.Tap(i < 19 ? wrong : right.front());
    }
    EXPECT_TRUE(passed);
    // One event for each of the 19 wrong taps and none for the right one.
    EXPECT_EQ(bench.analytics->events.size(), 19u);
}

}  // namespace
