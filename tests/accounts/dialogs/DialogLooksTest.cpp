/*
 * Shows the login dialogs in four languages and three screen sizes and asks the stage for faults
 * in the layout and for controls without a name. One test opens its dialogs through the dialog
 * manager, while the other two embed the views themselves. The last one taps answers and reads
 * what was logged.
 */
#include <gmock/gmock.h>

#include "accounts/dialogs/UserChoiceDialog.h"
#include "accounts/login/LoginAccessSimpleDialogView.h"
#include "accounts/login/LoginTexts.h"
#include "accounts/status/SimpleDialogControllers.h"
#include "accounts/support/SchoolStage.h"

namespace {

using namespace accounts;
using namespace engine;
using testing::IsEmpty;

constexpr char kLongName[] = "Maximiliane-Antoinette K";

// Calls look twelve times, once for each pair of language and size. The place it passes on, such
// as "en-US390", tells in a failure message which pair was on the screen.
void InEachLanguageAndShape(test::SchoolStage& stage, const std::function<void(const std::string& place)>& look) {
    for (const char* culture : {"en-US", "fr-FR", "nb-NO", "fi-FI"}) {
        stage.SetLanguage(culture);
        for (const auto [width, height] : {std::array{390, 844}, {1024, 768}, {1920, 1080}}) {
            stage.Resize(width, height);
            stage.RunFor(0.3f);
            look(culture + std::to_string(width));
        }
    }
}

TEST(DialogLooks, EveryQuestionAboutTheLoginFitsItsDialog) {
    test::SchoolStage stage{{}};
    using namespace LoginTexts;
    // A function and not a list, so that the texts are fetched anew for each place, after its
    // language has been set.
    const auto questions = [] {
        return std::vector<UserDialogRequest>{
            {LoggingInTitle(), LoggingInMessage(), LoggingIn_Cancel(), {}, {true}},
            {WarnLoggedIn_Title(), WarnLoggedIn_Message(kLongName), Ok()},
            {LogOut(), LoggingOut(), Cancel(), {}, {true}},
            {LogOut(), NoConnexion_Message(), TryAgain(), Cancel()},
            {LogIn(), SomethingWrong_Message(), Ok()},
            {ForceLogoutTitle(), ForceLogoutWarning(), LogoutAnyways(), Cancel()},
        };
    };
    auto& dialogs = stage.Get<IUserDialogManager>();
    InEachLanguageAndShape(stage, [&](const std::string& place) {
        for (const UserDialogRequest& question : questions()) {
            // The subscription has to be kept in a variable: letting it go would close the dialog
            // before it is looked at.
            const Subscription asking = RequestChoice(dialogs, question).Subscribe([](bool) {});
            stage.RunFor(0.3f);
            EXPECT_THAT(stage.ScreenFaults(), IsEmpty()) << place << " " << question.message;
            EXPECT_THAT(stage.ControlsWithoutAName(), IsEmpty());
            // The old dialog gets time to disappear, so that it does not lie behind the next
            // question and disturb its check.
            dialogs.DestroyAllRequests();
            stage.RunFor(0.6f);
        }
    });
}

TEST(DialogLooks, EverySimpleDialogFitsItsName) {
    using View = LoginAccessSimpleDialogView;
    // Into adds each view to this list while the stage is built, so the list must outlive the
    // nodes and is filled once the stage exists.
    std::vector<Ref<View>> dialogs;
    ui::Nodes screens;
    for (const SimpleDialogLook& look :
         {View::Logout(), View::ApplicationQuit(), View::ClassManagement(), View::AccountManagement(),
          View::TeacherGuide(), View::JoinANewClass(), View::ChangeClass(), View::OutdatedApp()}) {
        screens.push_back(ui::Embed<View>("Dialog", look).Into(dialogs));
    }
    test::SchoolStage stage(std::move(screens));
    InEachLanguageAndShape(stage, [&](const std::string& place) {
        for (const Ref<View>& dialog : dialogs) {
            dialog->SetProfile({.name = kLongName});
            dialog->SetVisible(true);
            // Each dialog is looked at in both states, as its controls may differ between them.
            // Eight dialogs, two states and twelve places make 192 looks.
            for (const auto state : {View::ViewState::Waiting, View::ViewState::Interactive}) {
                dialog->SetState(state);
                stage.RunFor(0.3f);
                EXPECT_THAT(stage.ScreenFaults(), IsEmpty()) << place << " " << stage.TextOf("Message");
                EXPECT_THAT(stage.ControlsWithoutAName(), IsEmpty());
            }
            dialog->SetVisible(false);
            stage.RunFor(0.2f);
        }
    });
}

// What follows is not settled yet.
TEST(DialogLooks, TheAnswersAboutAClassAreOnlyLogged) {
    using View = LoginAccessSimpleDialogView;
    std::vector<Ref<View>> dialogs;
    test::SchoolStage stage({
        ui::Embed<View>("Join", View::JoinANewClass()).With<JoinNewClassLoginAccessDialogController>().Into(dialogs),
        ui::Embed<View>("Change", View::ChangeClass()).With<ChangeClassLoginAccessDialogController>().Into(dialogs),
    });
    // A build may show the third answer.
    dialogs[1]->Object().FindChild("Sheet/Buttons/Maybe")->SetActive(true);
    // Each pair holds an index into dialogs and the control to tap. The index follows the order of
    // embedding: 0 is "Join" and 1 is "Change".
    for (const auto& [dialog, answer] : {std::pair{0, "Join/Yes"}, {1, "Change/Yes"}, {1, "Change/Maybe"}}) {
        dialogs[dialog]->SetVisible(true);
        stage.RunFor(0.4f);
        stage.Tap(answer);
        dialogs[dialog]->SetVisible(false);
        stage.RunFor(0.4f);
    }
    // The errors come in the order of the taps: both "Yes" answers log "OnValidated" and "Maybe"
    // logs "OnHesitated".
    EXPECT_THAT(stage.TakeErrors(), testing::ElementsAre("OnValidated", "OnValidated", "OnHesitated"));
}

}  // namespace
