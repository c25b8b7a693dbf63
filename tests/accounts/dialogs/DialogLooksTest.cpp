#include <gmock/gmock.h>

#include "accounts/dialogs/LoginAccessSimpleDialogView.h"
#include "accounts/login/LoginTexts.h"
#include "accounts/support/DialogScene.h"
#include "framework/localization/LocaleManager.h"

namespace {

using namespace accounts;
using namespace engine;
using testing::IsEmpty;

constexpr char kLongName[] = "Maximiliane-Antoinette K";

void InEachLanguageAndShape(test::DialogScene& scene, const std::function<void(const std::string& place)>& look) {
    for (const char* culture : {"en-US", "fr-FR", "nb-NO", "fi-FI"}) {
        scene.GetContainer().Resolve<framework::LocaleManager>().SetLocaleUI(culture);
        for (const auto [width, height] : {std::array{390, 844}, {1024, 768}, {1920, 1080}}) {
            scene.bench.Resize(width, height);
            scene.bench.RunFor(0.3f);
            look(culture + std::to_string(width));
        }
    }
}

TEST(DialogLooks, EveryQuestionAboutTheLoginFitsItsDialog) {
    test::DialogScene scene;
    using namespace LoginTexts;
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
    InEachLanguageAndShape(scene, [&](const std::string& place) {
        for (const UserDialogRequest& question : questions()) {
            const Subscription asking = RequestChoice(scene.Dialogs(), question).Subscribe([](bool) {});
            scene.bench.RunFor(0.3f);
            EXPECT_THAT(scene.bench.ScreenFaults(), IsEmpty()) << place << " " << question.message;
            scene.Dialogs().DestroyAllRequests();
            scene.bench.RunFor(0.6f);
        }
    });
}

TEST(DialogLooks, EverySimpleDialogFitsItsName) {
    using View = LoginAccessSimpleDialogView;
    const SimpleDialogLook looks[] = {
        View::Logout(),       View::ApplicationQuit(), View::ClassManagement(), View::AccountManagement(),
        View::TeacherGuide(), View::JoinANewClass(),   View::ChangeClass(),     View::OutdatedApp()};
    std::vector<Ref<View>> dialogs;
    test::DialogScene scene([&](Scene& built) {
        for (const SimpleDialogLook& look : looks) Mount(ui::Embed<View>("Dialog", look).Into(dialogs), built);
    });
    InEachLanguageAndShape(scene, [&](const std::string& place) {
        for (const Ref<View>& dialog : dialogs) {
            dialog->SetProfile({.name = kLongName});
            dialog->SetVisible(true);
            for (const auto state : {View::ViewState::Waiting, View::ViewState::Interactive}) {
                dialog->SetState(state);
                scene.bench.RunFor(0.3f);
                EXPECT_THAT(scene.bench.ScreenFaults(), IsEmpty()) << place << " " << scene.bench.TextOf("Message");
            }
            dialog->SetVisible(false);
            scene.bench.RunFor(0.2f);
        }
    });
}

}  // namespace
