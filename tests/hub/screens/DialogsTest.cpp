// How the hub asks its user something.

#include <gmock/gmock.h>

#include "engine/scene/SceneObject.h"
#include "engine/support/Thrown.h"
#include "hub/dialogs/UserChoiceDialog.h"
#include "hub/dialogs/UserChoiceDialogExtension.h"
#include "hub/login/BrowserDialog.h"
#include "hub/support/HubBench.h"

namespace {

using namespace engine;
using namespace hub;
using namespace hub::UserChoiceDialogExtension;
using testing::ElementsAre;
using testing::IsEmpty;

// Puts questions to the dialog manager and checks what comes back through the stream of answers.
// The constructor replaces the bench's own provider with a UserChoiceDialogProvider, so that a
// request builds a dialog on the screen. Ask subscribes, notes "yes" or "no" for a value and "end"
// for completion in answers, and runs the clock so that the dialog is ready. The tests then tap,
// press keys or destroy something and compare answers. The caller has to hold the Subscription,
// because dropping it takes the dialog away.
class DialogsTest : public testing::Test {
protected:
    DialogsTest() {
        // The bench's provider has to go first: while another is registered, adding one throws, as
        // WithoutAProviderAQuestionFails shows.
        Dialogs().RemoveProvider(bench.parent);
        provider = bench.Manager().Object().AddComponent<UserChoiceDialogProvider>();
    }

    UserDialogManager& Dialogs() { return *bench.Manager().UserDialogManager; }
    Subscription Ask(const Stream<bool>& question) {
        Subscription asking = question.Subscribe([this](bool answer) { answers.push_back(answer ? "yes" : "no"); }, {},
                                                 [this] { answers.push_back("end"); });
        bench.RunFor(0.3f);
        return asking;
    }

    test::HubBench bench;
    Ref<UserChoiceDialogProvider> provider;
    std::vector<std::string> answers;
};

TEST_F(DialogsTest, EveryWayOutOfADialog) {
    struct Row {
        std::string way;
        std::string alert;
        std::string closable;
        std::string choice;
    };
    // Nothing where that dialog has no such way.
    const Row rows[] = {
        {"Ok", "yes", "yes", "yes"}, {"Cancel", "", "", "no"},       {"Close", "", "no", ""},
        {"beside", "", "no", ""},    {"escape", "yes", "yes", "no"},
    };
    // Each question is paired with its column of Row by a pointer to member. The streams are made
    // once and subscribed to again for each row.
    const std::pair<std::string Row::*, Stream<bool>> kinds[] = {
        {&Row::alert, RequestAlert(Dialogs(), "Message", "Fine")},
        {&Row::closable, RequestCancellableAlert(Dialogs(), "Message", "Fine")},
        {&Row::choice, RequestChoice(Dialogs(), "Title", "Message", "Do it", "Leave it", false, true)},
    };
    for (const Row& row : rows) {
        for (const auto& [expected, question] : kinds) {
            answers.clear();
            const Subscription asking = Ask(question);
            if (row.way == "escape") {
                bench.PressKey(Key::Escape);
            } else if (row.way == "beside") {
                // This point near the corner lies outside the dialog.
                bench.Tap(Vector2{5, 5});
            } else if (bench.Sees(row.way)) {
                bench.Tap(row.way);
            }
            // For "Cancel" the plain alert has no such button, so nothing is tapped, no answer
            // comes and 1 request stays open. The choice answers "no", then "end", and 0 requests
            // remain.
            const std::string& answer = row.*expected;
            EXPECT_EQ(answers, answer.empty() ? std::vector<std::string>() : std::vector<std::string>({answer, "end"}))
                << row.way;
            EXPECT_EQ(Dialogs().RequestCount(), answer.empty() ? 1 : 0);
            // Rows without an answer leave their dialog open, and it would be counted and tapped
            // in the next round.
            Dialogs().DestroyAllRequests();
            bench.RunFor(1);
        }
    }
    EXPECT_FALSE(bench.Sees("UserChoiceDialog"));
}

TEST_F(DialogsTest, EachListenerHasADialogAndOneThatIsDestroyedSaysNothing) {
    const Stream<bool> question = RequestAlert(Dialogs(), "Message", "Fine");
    // Frames pass without a subscriber, which shows that making the stream opens nothing yet.
    bench.RunFrames(2);
    EXPECT_FALSE(bench.Sees("UserChoiceDialog"));
    const Subscription first = Ask(question);
    { const Subscription second = Ask(question); }
    bench.RunFor(1);
    EXPECT_TRUE(bench.Sees("UserChoiceDialog"));
    // Two listeners had a dialog each. The second gave up its subscription at the end of its
    // block, so one request is left.
    EXPECT_EQ(Dialogs().RequestCount(), 1);
    Dialogs().Dispose();
    const Subscription third = Ask(question);
    bench.RunFor(1);
    EXPECT_FALSE(bench.Sees("UserChoiceDialog"));
    // Neither giving up, nor Dispose, nor asking after Dispose may send so much as an "end".
    EXPECT_THAT(answers, IsEmpty());
}

TEST_F(DialogsTest, AProviderMayKeepItsDialogsElsewhere) {
    SceneObject& place = SceneObject::Create("Place");
    // Set before the question is asked, since the dialog is looked for under this object
    // afterwards.
    provider->settings.userDialogContainer = place;
    const Subscription asking = Ask(RequestAlert(Dialogs(), "Message", "Fine"));
    EXPECT_NE(place.FindChild("UserChoiceDialog"), nullptr);
    bench.Tap("Ok");
    EXPECT_THAT(answers, ElementsAre("yes", "end"));

    const Subscription another = Ask(RequestAlert(Dialogs(), "Message", "Fine"));
    provider->Destroy();
    bench.RunFrames();
    EXPECT_EQ(place.FindChild("UserChoiceDialog"), nullptr);
    // Still the "yes" and "end" of the first question: the dialog that went with its provider
    // added nothing.
    EXPECT_EQ(answers.size(), 2u);
}

TEST_F(DialogsTest, OneEscapeReachesEveryOpenDialog) {
    const Subscription first = Ask(RequestAlert(Dialogs(), "Message", "Fine"));
    const Subscription second = Ask(RequestChoice(Dialogs(), "Title", "Message", "Do it", "Leave it"));
    bench.PressKey(Key::Escape);
    // Both dialogs take the same key press, each with its own meaning: the alert counts Escape as
    // "yes", the choice as "no".
    EXPECT_THAT(answers, ElementsAre("yes", "end", "no", "end"));
}

TEST_F(DialogsTest, WithoutAProviderAQuestionFails) {
    // Refused because the fixture's provider is still registered.
    EXPECT_THROW(Dialogs().AddProvider(bench.parent), ArgumentError);
    provider->Destroy();
    bench.RunFrames(2);
    // The failure travels through the stream, and Await throws it here.
    EXPECT_THROW(bench.Await(RequestAlert(Dialogs(), "Message", "Fine").First()), ArgumentError);
    EXPECT_THROW(Dialogs().RemoveProvider(bench.parent), ArgumentError);
}

TEST_F(DialogsTest, APageStaysOpenUntilItIsClosed) {
    bench.Manager().Object().AddComponent<BrowserDialogProvider>();
    const Task<BrowserDialogResult> closed =
        BrowserDialogExtension::RequestBrowserDialog(Dialogs(), "https://h").First();
    bench.RunFor(0.3f);
    EXPECT_THAT(bench.pages, ElementsAre("https://h"));
    EXPECT_THAT(bench.ScreenFaults(), IsEmpty());
    bench.PressKey(Key::Escape);
    // Unlike the choice dialogs, this one does not take Escape as a way out.
    EXPECT_FALSE(closed.IsDone());
    bench.Tap("Close");
    EXPECT_TRUE(closed.IsDone());
    EXPECT_THAT(bench.analytics->events, ElementsAre("Browser Dialog Shown", "Browser Dialog Closed"));
}

TEST_F(DialogsTest, AChoiceFitsEveryScreen) {
    const std::string message = bench.Manager().LocalizeText("force_logout_warning");
    const Subscription asking = Ask(RequestChoice(Dialogs(), bench.Manager().LocalizeText("force_logout_title"),
                                                  message, "Log out anyway", "Cancel", true, true));
    // Two wide screens and a narrow upright one. The two frames after each Resize let the layout
    // follow before faults are looked for.
    for (const auto [width, height] : {std::pair(1024, 768), std::pair(1920, 1080), std::pair(390, 844)}) {
        bench.Resize(width, height);
        bench.RunFrames(2);
        EXPECT_THAT(bench.ScreenFaults(), IsEmpty());
        bench.Screenshot(fmt::format("HubChoice{}", width));
    }
}

}  // namespace
