/*
 * Asks questions through the dialog manager and checks that each caller gets its own answer once,
 * or a cancellation if the dialog goes away without one. A question lives as long as its
 * subscription: an answer closes the dialog, and so does letting the subscription go. The fixture
 * gathers the answers in order, so one list shows who was answered and when. The last tests cover
 * the Escape key, uninstalling, and the errors for missing or unfit providers.
 */
#include <gmock/gmock.h>

#include "accounts/dialogs/UserChoiceDialog.h"
#include "accounts/dialogs/UserDialogManager.h"
#include "accounts/support/SchoolStage.h"
#include "engine/support/Thrown.h"
#include "framework/localization/LocaleManager.h"

namespace {

using namespace accounts;
using namespace engine;
using engine::ui::Node;
using testing::ElementsAre;
using testing::IsEmpty;

class UserDialogs : public testing::Test {
protected:
    IUserDialogManager& Dialogs() { return bench.Get<IUserDialogManager>(); }
    // What the user has answered, in order.
    Subscription Ask(const std::string& title, std::string cancel = "No") {
        // Each answer is stored with its title, such as "Q: yes", so that answers to several open
        // questions can be told apart. The caller has to keep the returned subscription, or the
        // dialog closes.
        return RequestChoice(Dialogs(), {.title = title, .ok = "Yes", .cancel = std::move(cancel)})
            .Subscribe([this, title](bool answer) { answers.push_back(title + (answer ? ": yes" : ": no")); });
    }

    test::SchoolStage bench{{}};
    std::vector<std::string> answers;
};

TEST_F(UserDialogs, EachWayOutGivesItsAnswerAndClosesTheDialog) {
    struct Way {
        const char* cancel;
        const char* control;  // Empty for the Escape key.
        const char* answer;
    };
    // Without a cancel text the question is mandatory: "Cancel" and "Close" are not shown, and
    // Escape answers yes, as in the last row.
    const Way ways[] = {{"No", "Ok", "Q: yes"},     {"No", "Cancel", "Q: no"}, {"No", "Close", "Q: no"},
                        {"No", "Overlay", "Q: no"}, {"No", "", "Q: no"},       {"", "Ok", "Q: yes"},
                        {"", "", "Q: yes"}};
    for (const auto& [cancel, control, answer] : ways) {
        const Subscription asking = Ask("Q", cancel);
        bench.RunFor(0.3f);
        EXPECT_EQ(bench.Sees("Cancel"), *cancel != 0);
        EXPECT_EQ(bench.Sees("Close"), *cancel != 0);
        *control ? bench.Tap(control) : bench.PressKey(Key::Escape);
        // The exchange also empties the list, so that the next way starts without old answers.
        EXPECT_THAT(std::exchange(answers, {}), ElementsAre(answer)) << control;
        EXPECT_EQ(Dialogs().RequestCount(), 0);
        // The request is gone at once, but the dialog's object stays for a while as it closes, so
        // it is looked for after a wait.
        bench.RunFor(0.6f);
        EXPECT_EQ(SceneObject::Find("ChoiceDialog"), nullptr) << control;
    }
}

TEST_F(UserDialogs, AMandatoryQuestionIsNotLeftByATapBesideIt) {
    const Subscription asking = Ask("Q", "");
    bench.RunFor(0.3f);
    // This point lies outside the dialog. With a cancel text such a tap would answer no.
    bench.Tap({30, 30});
    EXPECT_EQ(Dialogs().RequestCount(), 1);
}

TEST_F(UserDialogs, TheLaterOneLiesInFrontAndEachAnswersItsOwnCaller) {
    const Subscription first = Ask("First");
    Subscription second = Ask("Second");
    bench.RunFor(0.3f);
    EXPECT_EQ(Dialogs().RequestCount(), 2);
    // Both buttons lie at the same point, so the tap reaches the dialog in front, and the first
    // question stays open.
    bench.Tap(Vector2{512, 384} + Vector2{140, 60});  // Where the "Ok" of both is.
    EXPECT_THAT(answers, ElementsAre("Second: yes"));

    second = Ask("Third");
    bench.RunFrames(2);
    // One press answers each dialog that is open, the older one first. A tap, in contrast, answers
    // just the one it hits.
    bench.PressKey(Key::Escape);
    EXPECT_THAT(answers, ElementsAre("Second: yes", "First: no", "Third: no"));
}

TEST_F(UserDialogs, ManyFastTapsAnswerOnce) {
    const Subscription asking = Ask("Q");
    bench.RunFor(0.3f);
    Button& ok = Node::Get<Button>(*SceneObject::Find("ChoiceDialog"), "Sheet/Buttons/Ok");
    // The button is activated directly ten times with no frame in between, so the dialog has no
    // time to disappear and must itself ignore the nine later calls.
    for (int tap = 0; tap < 10; ++tap) ok.Activate();
    EXPECT_THAT(answers, ElementsAre("Q: yes"));
}

TEST_F(UserDialogs, LettingGoClosesTheDialogWithoutAnAnswer) {
    Subscription asking = Ask("Q");
    bench.RunFor(0.3f);
    asking.Cancel();
    EXPECT_EQ(Dialogs().RequestCount(), 0);
    bench.RunFor(0.3f);
    EXPECT_FALSE(bench.Sees("ChoiceDialog"));
    EXPECT_THAT(answers, IsEmpty());
}

// Whoever awaits an answer must not wait for ever.
TEST_F(UserDialogs, ADialogThatIsClosedFromElsewhereEndsItsRequestAsCancelled) {
    // The ways end the dialog through the manager, the dialog, its object and its scene. Unloading
    // the scene comes last because the other ways still need it.
    const std::function<void()> ways[] = {
        [&] { Dialogs().DestroyAllRequests(); },
        [&] { Node::Get<UserDialog<>>(*SceneObject::Find("ChoiceDialog")).Dispose(); },
        [&] { SceneObject::Find("ChoiceDialog")->Destroy(); },
        [&] { Scenes::Unload(*Scenes::Find("SchoolStage")); },
    };
    for (const auto& close : ways) {
        const Task<bool> answer = RequestChoice(Dialogs(), {.title = "Q", .ok = "Yes"}).First();
        bench.RunFrames(3);
        close();
        bench.RunFrames();
        // Asserted first, since the result can be read just when the task is done.
        ASSERT_TRUE(answer.IsDone());
        EXPECT_THROW(answer.Result(), OperationCancelled);
        bench.RunFor(0.6f);
    }
}

TEST_F(UserDialogs, EscapeIsTheDialogsForTheWholeFrame) {
    std::vector<bool> held;
    Subscription asking;
    bool asks = false;
    // One that hears of the key before the dialogs do, and one that hears of it after them.
    const auto hear = [&] {
        if (Input::KeyDown(Key::Escape)) held.push_back(Dialogs().HoldsEscape());
    };
    // The question is asked in update, between the two listeners. At the first press the early one
    // must therefore still find the key free.
    bench.AddHooks({.fixedUpdate = hear,
                    .update =
                        [&] {
                            if (std::exchange(asks, false)) asking = Ask("Q");
                        },
                    .onGUI = hear});

    asks = true;
    bench.PressKey(Key::Escape);
    EXPECT_EQ(held.front(), false);
    EXPECT_THAT(answers, IsEmpty()) << "The press that opens a dialog must not answer it";
    held.clear();
    // Gives the new dialog some frames, so that the second press is clearly a separate one that
    // may answer it.
    bench.RunFrames(5);
    bench.PressKey(Key::Escape);
    EXPECT_THAT(answers, ElementsAre("Q: no"));
    EXPECT_THAT(held, testing::Each(true));
    // Two readings or more show that the late listener was heard as well. It finds the key still
    // held although the dialog has been answered by then, and the hold ends in the next frame.
    EXPECT_GE(held.size(), 2u);
    bench.RunFrames();
    EXPECT_FALSE(Dialogs().HoldsEscape());
}

TEST_F(UserDialogs, OnceUninstalledNobodyFindsThemAndTheOpenOneStillAnswers) {
    const Subscription asking = Ask("Q");
    bench.RunFor(0.3f);
    // Done twice to show that uninstalling what is already gone does no harm.
    for (int time = 0; time < 2; ++time) UserDialogSystemInstaller::Uninstall(bench.Services());
    EXPECT_FALSE(bench.Services().Has<IUserDialogManager>());
    bench.Tap("Ok");
    EXPECT_THAT(answers, ElementsAre("Q: yes"));
}

// Offers dialogs for int with a plain stack as prefab, which has no UserDialog<int> on it, so a
// request finds the provider but cannot use its prefab.
struct WrongDialogs : UserDialogProvider<int> {
    WrongDialogs() : UserDialogProvider(ui::Stack("Plain")) {}
};

TEST_F(UserDialogs, MistakesAreToldByName) {
    const auto message = [&](auto action) { return std::string(test::Thrown<Error>(action).what()); };
    const auto ask = [&] { bench.Await(Dialogs().Request<int>({.title = "How many?"}).First()); };
    EXPECT_EQ(message(ask), "Impossible to create a user dialog request for type int");

    SceneObject& object = Scenes::Find("SchoolStage")->CreateObject("Provider");
    auto& provider = object.AddComponent<WrongDialogs>();
    EXPECT_EQ(message(ask), "The prefab Plain is not of the adequate type UserDialog<int>");
    // The component was already registered when it was added to the object, so adding it by hand
    // is a duplicate.
    EXPECT_EQ(message([&] { Dialogs().AddProvider(provider); }),
              "The user dialog request type int has already a provider");
    // Destroying the object takes its provider out again, and the request fails with the same
    // message as at the start.
    object.Destroy();
    bench.RunFrames();
    EXPECT_EQ(message(ask), "Impossible to create a user dialog request for type int");
    EXPECT_EQ(message([&] { Dialogs().RemoveProvider(WrongDialogs()); }),
              "The user dialog request type int does not have a provider to remove");
}

}  // namespace
