// Every screen of the school's world, in each of its languages and shapes.

#include <gmock/gmock.h>

#include <fmt/core.h>

#include "accounts/base/Scenery.h"
#include "accounts/flow/AvatarSelectionMenuView.h"
#include "accounts/flow/JoinClassMenuView.h"
#include "accounts/flow/LoginAccessTeacherMenuView.h"
#include "accounts/flow/UnconventionalOnboardingMenuView.h"
#include "accounts/flow/UserTypeSelectionMenuView.h"
#include "accounts/flow/WelcomeBackMenuView.h"
#include "accounts/mainmenu/MainMenuController.h"
#include "accounts/status/ClassCodeDialog.h"
#include "accounts/status/LoginAccessStatusMenuView.h"
#include "accounts/status/SettingMenuView.h"
#include "accounts/support/SchoolStage.h"
#include "accounts/teacher/TeacherCodeView.h"
#include "accounts/teacher/TeacherMode.h"
#include "framework/kit/Kit.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"

namespace {

using namespace accounts;
using namespace engine;
using engine::ui::Embed;
using engine::ui::Node;
using testing::IsEmpty;

// Nearly as long as a name may be.
const ProfileViewData kPupil{.id = "1",
                             .name = "Anne-Charlotte de Tour",
                             .groups = {{"a", "3A Mathematics", "K7M2P"}, {"b", "Chess club", "OTTER"}}};

struct ScreenCase {
    const char* name;
    Node screen;
    // Brings it into the state that is looked at.
    std::function<void(test::SchoolStage& stage, SceneObject& screen)> open = [](auto&, SceneObject&) {};
};

void ShowPupil(test::SchoolStage& stage, SceneObject& screen) {
    ProfileViewData pupil = kPupil;
    pupil.avatar = stage.Get<ProfileAvatarBundle>().GetAvatarAt(3);
    for (IProfileView* view : screen.GetComponentsInChildren<IProfileView>()) view->SetProfile(pupil);
}

// With every dialog that it could lead to.
Node StatusMenu(StatusMenuSize size) {
    return Embed<LoginAccessStatusMenuView>("Screen", size, StatusPlace::Game)
        .Set<LoginAccessStatusMenuView>([](LoginAccessStatusMenuView& menu) {
            menu.settingsMenuView = menu;
            menu.accessibilityMenuView = menu;
        });
}

std::vector<ScreenCase> Screens() {
    using enum StatusMenuSize;
    return {
        {"UserTypeSelection", Embed<UserTypeSelectionMenuView>("Screen")},
        {"UserTypeLoading", Embed<UserTypeSelectionMenuView>("Screen"),
         [](auto&, SceneObject& screen) { Node::Get<UserTypeSelectionMenuView>(screen).ToggleLoading(true); }},
        {"WelcomeBack", Embed<WelcomeBackMenuView>("Screen"), ShowPupil},
        {"JoinClass", Embed<JoinClassMenuView>("Screen"),
         [](test::SchoolStage& stage, auto&) {
             stage.Finger().Type("k7m");
             stage.RunFinger();
         }},
        {"AvatarSelection", Embed<AvatarSelectionMenuView>("Screen"), ShowPupil},
        {"UnconventionalOnboarding", Embed<UnconventionalOnboardingMenuView>("Screen"), ShowPupil},
        {"TeacherLogin", Embed<LoginAccessTeacherMenuView>("Screen"),
         [](auto&, SceneObject& screen) { Node::Get<LoginAccessTeacherMenuView>(screen).StartLogin(); }},
        {"StatusMenuSmall", StatusMenu(Small), ShowPupil},
        {"StatusMenuMedium", StatusMenu(Medium), ShowPupil},
        {"StatusMenuBig", StatusMenu(Big), ShowPupil},
        {"ClassList", Embed<ClassesListDialogView>("Screen"), ShowPupil},
        {"ClassCode", Embed<ClassCodeDialogView>("Screen"),
         [](auto&, SceneObject& screen) { Node::Get<ClassCodeDialogView>(screen).Display(kPupil.groups.front()); }},
        {"Settings", Embed<SettingMenuView>("Screen")},
        {"TeacherCode", Embed<TeacherCodeView>("Screen"),
         [](test::SchoolStage& stage, auto&) {
             for (const char* key : {"4", "1"}) stage.Tap(key);
         }},
    };
}

void BindServices(Container& container) {
    const auto serializer = std::make_shared<framework::JsonUtilitySerializor>();
    container.BindInstance(serializer);
    container.BindInstance(std::make_shared<framework::FileBaseStorageWithId>(*serializer, "unsaved.json", "app"))
        .OnlyAs<framework::IFullDataStorage>();
    container.BindInstance(std::make_shared<TeacherMode::Settings>());
    container.Bind<TeacherMode>();
    container.BindInstance(std::make_shared<ProfileAvatarBundle>());
    container.BindInstance(std::make_shared<MainMenuController::Settings>());
}

class SchoolScreens : public testing::TestWithParam<ScreenCase> {};

TEST_P(SchoolScreens, HasNoFaultInAnyLanguageOrShape) {
    const ScreenCase& screen = GetParam();
    test::SchoolStage stage({Island(), screen.screen}, BindServices);
    SceneObject& object = *SceneObject::Find("Screen");
    framework::View& view = Node::Get<framework::View>(object);
    for (const auto& [width, height] : {std::pair{1024, 768}, {1920, 1080}, {390, 844}}) {
        stage.Resize(width, height);
        view.SetVisible(true);
        stage.RunFor(0.3f);
        screen.open(stage, object);
        for (const char* culture : {"fr-FR", "nb-NO", "fi-FI", "en-US"}) {
            stage.SetLanguage(culture);
            stage.RunFor(0.5f);
            EXPECT_THAT(stage.ScreenFaults(), IsEmpty()) << culture << " at " << width;
            stage.Screenshot(fmt::format("school-{}-{}-{}", screen.name, width, culture));
        }
        view.SetVisible(false);
        stage.RunFor(0.3f);
    }
}

INSTANTIATE_TEST_SUITE_P(, SchoolScreens, testing::ValuesIn(Screens()),
                         [](const auto& info) { return std::string(info.param.name); });

}  // namespace
