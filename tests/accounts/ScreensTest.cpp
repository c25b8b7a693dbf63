// Every screen of the school's world, in each of its languages and shapes.

#include <gmock/gmock.h>

#include <fmt/core.h>

#include "accounts/accessibility/AccessibilityManager.h"
#include "accounts/base/Scenery.h"
#include "accounts/flow/AvatarSelectionMenuView.h"
#include "accounts/flow/JoinClassMenuView.h"
#include "accounts/flow/LoginAccessTeacherMenuView.h"
#include "accounts/flow/UnconventionalOnboardingMenuView.h"
#include "accounts/flow/UserTypeSelectionMenuView.h"
#include "accounts/flow/WelcomeBackMenuView.h"
#include "accounts/mainmenu/AboutDialog.h"
#include "accounts/mainmenu/MainMenuController.h"
#include "accounts/profiles/ProfileImportView.h"
#include "accounts/profiles/ProfileManagementView.h"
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
    ProfileImportMode importMode = ProfileImportMode::Single;
};

void ShowPupil(test::SchoolStage& stage, SceneObject& screen) {
    ProfileViewData pupil = kPupil;
    pupil.avatar = stage.Get<ProfileAvatarBundle>().GetAvatarAt(3);
    for (IProfileView* view : screen.GetComponentsInChildren<IProfileView>()) view->SetProfile(pupil);
}

// The school's names have any length, and some are all capitals.
constexpr const char* kLongName = "Anne-Charlotte Wilhelmina Konstantinopolsky de la Tour-Maubourg";
constexpr const char* kWideName = "JEAN-MAXIMILIEN MONTMORENCY";

auto ShowNamed(const char* name) {
    return [name](test::SchoolStage&, SceneObject& screen) {
        ProfileViewData pupil = kPupil;
        pupil.name = name;
        for (IProfileView* view : screen.GetComponentsInChildren<IProfileView>()) view->SetProfile(pupil);
    };
}

// Thirty in each of three classes; every fifth has been imported already, and every third is chosen.
std::vector<ProfileViewData> Pupils(const test::SchoolStage& stage) {
    std::vector<ProfileViewData> pupils;
    for (int i = 0; i < 90; ++i) {
        ProfileViewData pupil = kPupil;
        pupil.id = std::to_string(i);
        if (i % 7 > 0) pupil.name = fmt::format("Pupil {:02}", i);
        pupil.avatar = stage.Get<ProfileAvatarBundle>().GetAvatarAt(i % 23);
        pupil.groups = {kPupil.groups[i % 2]};
        if (i % 4 == 0) pupil.groups = kPupil.groups;
        pupil.interactable = i % 5 > 0;
        pupil.selected = !pupil.interactable || i % 3 == 0;
        pupils.push_back(pupil);
    }
    return pupils;
}

void FillProfiles(test::SchoolStage& stage, SceneObject& screen) {
    ProfileListView& list = *Node::Get<ProfileManagementView>(screen).profileList;
    if (!list.ProfileItems().empty()) return;
    for (ProfileViewData& pupil : Pupils(stage)) {
        pupil.interactable = true;
        list.CreateProfileItem(pupil);
    }
}

void FillImport(test::SchoolStage& stage, SceneObject& screen) {
    Node::Get<ProfileImportView>(screen).SetViewState(ProfileImportView::State::Ready);
    Node::Get<ProfileImportView>(screen).Populate(Pupils(stage));
}

void FillMainMenu(test::SchoolStage& stage, SceneObject& screen) {
    ProfileSelectorView& selector = Node::Get<MainMenuView>(screen).ProfileSelector();
    selector.Populate(Pupils(stage));
    selector.SetVisible(true);
    ShowPupil(stage, screen);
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
        {"WelcomeBackLongName", Embed<WelcomeBackMenuView>("Screen"), ShowNamed(kLongName)},
        {"WelcomeBackWideName", Embed<WelcomeBackMenuView>("Screen"), ShowNamed(kWideName)},
        {"JoinClass", Embed<JoinClassMenuView>("Screen"),
         [](test::SchoolStage& stage, auto&) {
             stage.Finger().Type("k7m");
             stage.RunFinger();
         }},
        {"AvatarSelection", Embed<AvatarSelectionMenuView>("Screen"), ShowPupil},
        {"AvatarSelectionLongName", Embed<AvatarSelectionMenuView>("Screen"), ShowNamed(kLongName)},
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
        {"MainMenu", Embed<MainMenuView>("Screen"), FillMainMenu},
        {"MainMenuEmpty", Embed<MainMenuView>("Screen"),
         [](auto&, SceneObject& screen) { Node::Get<MainMenuView>(screen).ShowTutorArrow(true); }},
        {"About", Embed<AboutDialog>("Screen")},
        {"Profiles", Embed<ProfileManagementView>("Screen"), FillProfiles},
        {"ProfilesEmpty", Embed<ProfileManagementView>("Screen")},
        {"ProfileEditor", Embed<ProfileEditorView>("Screen"), ShowPupil},
        {"ProfileCreator", Embed<ProfileEditorView>("Screen", "Corvane.Profiles.CreateButton")},
        {"ImportOne", Embed<ProfileImportView>("Screen"), FillImport},
        {"ImportMany", Embed<ProfileImportView>("Screen"), FillImport, ProfileImportMode::Multiple},
        {"ImportLoading", Embed<ProfileImportView>("Screen")},
    };
}

void BindServices(Container& container, ProfileImportMode importMode) {
    container.BindInstance(std::make_shared<ProfileImportSettings>(ProfileImportSettings{importMode}));
    container.BindInstance(std::make_shared<backend::BackendSettings>());
    const auto serializer = std::make_shared<framework::JsonUtilitySerializor>();
    container.BindInstance(serializer);
    container.BindInstance(std::make_shared<framework::FileBaseStorageWithId>(*serializer, "unsaved.json", "app"))
        .OnlyAs<framework::IFullDataStorage>();
    container.BindInstance(std::make_shared<TeacherMode::Settings>());
    container.Bind<TeacherMode>();
    AccessibilityInstaller().InstallBindings(container);
    container.BindInstance(std::make_shared<ProfileAvatarBundle>());
    container.BindInstance(std::make_shared<MainMenuController::Settings>());
}

class SchoolScreens : public testing::TestWithParam<ScreenCase> {};

TEST_P(SchoolScreens, HasNoFaultInAnyLanguageOrShape) {
    const ScreenCase& screen = GetParam();
    test::SchoolStage stage({Island(), screen.screen},
                            [&](Container& container) { BindServices(container, screen.importMode); });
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
            EXPECT_THAT(stage.ControlsWithoutAName(), IsEmpty());
            stage.Screenshot(fmt::format("school-{}-{}-{}", screen.name, width, culture));
        }
        view.SetVisible(false);
        stage.RunFor(0.3f);
    }
}

INSTANTIATE_TEST_SUITE_P(, SchoolScreens, testing::ValuesIn(Screens()),
                         [](const auto& info) { return std::string(info.param.name); });

}  // namespace
