/*
 * Checks the status corner of a screen: which tiles its menu offers, and how logging out,
 * quitting, web pages, class codes and closing behave. Each test opens a scene for a place, a user
 * type and a teacher mode; loading it builds the corner and a container that borrows the fixture's
 * fake user type and storage. Taps are then followed by a little simulated time, as menus and
 * dialogs need it to move. What happened is read back from the screen, from the opened addresses
 * and from the analytics notes.
 */
#include <gmock/gmock.h>

#include "accounts/accessibility/AccessibilityManager.h"
#include "accounts/base/LoginAccessMode.h"
#include "accounts/dialogs/UserDialogManager.h"
#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/status/StatusCorner.h"
#include "accounts/support/TeacherDevice.h"
#include "accounts/teacher/TeacherAccessInstallers.h"
#include "backend/http/BackendErrors.h"
#include "engine/app/Application.h"
#include "engine/canvas/Focus.h"
#include "engine/tasks/Waits.h"
#include "framework/kit/Kit.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"
#include "framework/settings/Deployment.h"
#include "profiles/sessions/ProfileSessionManagerStub.h"

namespace {

using namespace accounts;
using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

// Given to the school as its failure, this leads to no quick error: the class code board is still
// missing after 3 seconds and appears with the stored code within the next one.
const auto kNever = std::make_exception_ptr(OperationCancelled());

// The corner of one screen, on the device of somebody who is logged in.
class StatusMenus : public testing::Test {
protected:
    StatusMenus() {
        // Collects the addresses that the program asks to open, in order, so tests can compare
        // them.
        Application::UrlOpened().Add(device, [this](const std::string& url) { pages.push_back(url); });
    }
    // Unloads the scene while the members still exist, because its container borrows the user type
    // and the storage.
    void TearDown() override { Close(); }

    void Close() {
        // There may be no such scene, for instance when a test has closed it already.
        if (Scene* const scene = Scenes::Find("Screen")) Scenes::Unload(*scene);
    }

    void Open(StatusPlace place, UserType type, bool isTeacherMode) {
        // Has to be set before the scene loads, because Build reads it for the corner.
        m_Place = place;
        userType.type = type;
        // A parent gets the same kind of user info as a teacher; the two differ in the user type
        // alone.
        device.login.user = type == UserType::Student
                                ? backend::UserInfoPtr(std::make_shared<backend::UserStudentInfo>("ada", "Ada"))
                                : std::make_shared<backend::UserTeacherInfo>("odile", "Odile", "Varnhout");
        framework::SceneContext::LoadScene("Screen", LoadSceneMode::Single, {});
        // Teacher mode belongs to the container of the scene, so it can be switched only after
        // loading.
        Services().Resolve<TeacherMode>().SetActive(isTeacherMode);
        device.RunFor(0.3f);
    }

    // Needs an open scene, as the result of the search is not checked.
    Container& Services() { return *Scenes::Find("Screen")->GetContainer(); }

    void TapAndWait(std::string_view path, float seconds = 0.4f) {
        device.Tap(path);
        device.RunFor(seconds);
    }

    // Of the menu that has opened, from its first to its last.
    std::string Tiles() {
        std::string names;
        for (const LoginAccessStatusMenuView* menu : Scenes::FindComponents<LoginAccessStatusMenuView>()) {
            // Menus that exist but are not shown are passed over, so with none open the result is
            // an empty string.
            if (!menu->Visible()) continue;
            for (const SceneObject* tile : menu->Object().FindChild("Sheet/Tiles")->Children()) {
                // Adds a space after each name, so two tiles read "Logout Quit " with one at the
                // end.
                if (tile->IsActiveSelf()) names += tile->Name() + " ";
            }
        }
        return names;
    }

    // Runs whenever the entry loads the scene, so each opening gets a new corner and new services,
    // while the storage and the fake user type carry over.
    void Build(Scene& scene) {
        Mount(ui::Embed<StatusCorner>("Corners", m_Place), scene);
        const auto install = [&](Container& own) {
            UserDialogSystemMonoInstaller(scene).InstallBindings(own);
            own.BindBorrowed<IUserTypeManager>(userType);
            own.BindBorrowed<framework::IFullDataStorage>(m_Store);
            own.BindInstance(std::make_shared<LoginAccessMode>(LoginAccessMode{.name = "TeacherStudent"}));
            own.Bind<profiles::ProfileSessionManagerStub>().As<profiles::IProfileSessionManager>();
            TeacherAccessScriptableInstaller({.codes = {4186}}).Install(own);
            // The settings are read when a scene is built. A test that changes them sees the
            // effect at its next Open.
            AccessibilityInstaller{accessibility}.InstallBindings(own);
        };
        framework::SceneContext::Create(scene, {.install = install});
    }

    test::TeacherDevice device;
    test::FakeUserType userType;
    AccessibilityInstaller::Settings accessibility;
    std::vector<std::string> pages;

private:
    framework::JsonUtilitySerializor m_Serializer;
    framework::FileBaseStorageWithId m_Store{m_Serializer, device.UserFolder() / "app.json", "app"};
    StatusPlace m_Place{};
    // Declared last because loading uses the members above it.
    const SceneEntry m_Entry{"Screen", [this](Scene& scene) { Build(scene); }};
};

TEST_F(StatusMenus, OfferWhatThePlaceAndTheUserAllow) {
    using enum StatusPlace;
    struct Case {
        StatusPlace place;
        UserType type;
        bool isTeacherMode;
        const char* tiles;
    };
    device.Seat("ada");
    device.profiles.SetCurrent(device.profiles.Get("ada"));
    // The child needs a class with a code, or the ClassCode tile would be missing from the teacher
    // mode rows below.
    SetGroups(*device.profiles.Current(), {{.id = "a", .name = "3A", .code = "OLD12"}});
    for (const auto& [place, type, isTeacherMode, tiles] : {
             Case{Login, UserType::Student, false, "Accessibility Logout Quit "},
             Case{Game, UserType::Student, false, "ChangeProfile Accessibility Logout Quit "},
             Case{Game, UserType::Student, true, "ClassCode ChangeProfile Settings Accessibility Logout Quit "},
             Case{MainMenu, UserType::Teacher, false, "Accessibility Logout Quit "},
             Case{MainMenu, UserType::Teacher, true,
                  "ClassCode ClassManagement Account TeacherGuide Accessibility Logout Quit "},
             // A parent has no menu of their own, and must be able to log out.
             Case{MainMenu, UserType::Parent, true,
                  "ClassCode ClassManagement Account TeacherGuide Accessibility Logout Quit "},
         }) {
        Open(place, type, isTeacherMode);
        // The main menu opens its tiles from the user badge, the other places from a menu button.
        TapAndWait(place == MainMenu ? "UserBadge" : "MenuButton");
        EXPECT_EQ(Tiles(), tiles) << static_cast<int>(place) << static_cast<int>(type) << isTeacherMode;
    }
    Open(Game, UserType::Student, false);
    // The login ends after the scene has opened but before the menu does, so Logout must be left
    // out according to the state at the time of opening.
    device.login.ChangeTo(nullptr);
    TapAndWait("MenuButton");
    EXPECT_EQ(Tiles(), "ChangeProfile Accessibility Quit ");

    SetGroups(*device.profiles.Current(), {});
    Open(Game, UserType::Student, true);
    TapAndWait("MenuButton");
    EXPECT_EQ(Tiles(), "ChangeProfile Settings Accessibility Logout Quit ") << "There is no code to show";

    // Switches the guide off by configuration. ClassCode is missing here as well, since the groups
    // were emptied above.
    framework::Deployment::Use(R"({"TeacherWeb": {"enableTeacherGuide": false}})");
    Open(MainMenu, UserType::Teacher, true);
    TapAndWait("UserBadge");
    EXPECT_EQ(Tiles(), "ClassManagement Account Accessibility Logout Quit ");

    // With the stub in place of accessibility there is nothing to set, so its tile goes too.
    accessibility.useStub = true;
    Open(Login, UserType::Student, false);
    TapAndWait("MenuButton");
    EXPECT_EQ(Tiles(), "Logout Quit ");
}

TEST_F(StatusMenus, CloseWithEscapeAsDoTheirDialogsWhichAlsoHaveACross) {
    Open(StatusPlace::MainMenu, UserType::Teacher, true);
    // Sheet is the background of the menu and not a tile. Tapping it leaves the menu itself in
    // front, so the first round closes the menu and the others close a dialog.
    for (const char* tile : {"Sheet", "TeacherGuide", "Accessibility", "Quit"}) {
        TapAndWait("UserBadge");
        TapAndWait("BigMenu/" + std::string(tile));
        EXPECT_TRUE(IsDialogInFront());
        device.PressKey(Key::Escape);
        device.RunFor(0.4f);
        // A single Escape must leave nothing in front, so the menu may not come back from behind
        // the dialog.
        EXPECT_FALSE(IsDialogInFront()) << tile;
    }
    Open(StatusPlace::Game, UserType::Student, true);
    TapAndWait("MenuButton");
    TapAndWait("MediumMenu/Settings");
    EXPECT_TRUE(IsDialogInFront());
    TapAndWait("Settings/Close");
    EXPECT_FALSE(IsDialogInFront());
}

TEST_F(StatusMenus, AskBeforeTheyOpenAPageAndOpenItOnce) {
    Open(StatusPlace::MainMenu, UserType::Teacher, true);
    for (const char* way : {"ClassManagement", "Account", "TeacherGuide"}) {
        TapAndWait("UserBadge");
        TapAndWait("BigMenu/" + std::string(way));
        // Taken before the first tap, as the button may be gone while the other nine taps still
        // arrive at its place.
        const Vector2 yes = device.PlaceOf("Yes");
        for (int taps = 0; taps < 10; ++taps) device.Tap(yes);
        device.RunFor(0.4f);
    }
    // Three ways with ten taps each give three addresses and three notes, so the extra taps have
    // no effect.
    EXPECT_THAT(pages, ElementsAre("https://school.invalid/classes", "https://school.invalid/users/edit",
                                   "https://school.invalid/teacher-guide"));
    EXPECT_THAT(device.analytics->Take(),
                ElementsAre("Open Class Management", "Open Account Management", "Open Teacher Guide"));
}

TEST_F(StatusMenus, AskBeforeTheyEndTheProgram) {
    Open(StatusPlace::Game, UserType::Student, false);
    for (const auto& [answer, quits] : {std::pair{"No", false}, {"Yes", true}}) {
        TapAndWait("MenuButton");
        TapAndWait("SmallMenu/Quit");
        TapAndWait(std::string("Quit/") + answer);
        EXPECT_EQ(Application::IsQuitting(), quits);
    }
    // The dialog was opened twice, but just the Yes is noted.
    EXPECT_THAT(device.analytics->Take(), ElementsAre("Quit Application"));
}

TEST_F(StatusMenus, AStudentLogsOutWithOneQuestion) {
    Open(StatusPlace::Game, UserType::Student, false);
    TapAndWait("MenuButton");
    TapAndWait("SmallMenu/Logout");
    EXPECT_EQ(device.TextOf("Corners/Logout/Message"), "Log out Ada?");
    TapAndWait("No");
    EXPECT_TRUE(device.login.LoggedIn());
    TapAndWait("MenuButton");
    TapAndWait("SmallMenu/Logout");
    // Waits only 0.1 seconds, to look while the dialog is still leaving the screen.
    TapAndWait("Yes", 0.1f);
    EXPECT_FALSE(device.login.LoggedIn());
    // The user is already gone, yet the message must keep the name it was opened with.
    EXPECT_EQ(device.TextOf("Corners/Logout/Message"), "Log out Ada?");
}

TEST_F(StatusMenus, InTheGameTheLoginOfAnAdultIsBehindTheTeacherCode) {
    for (const UserType adult : {UserType::Teacher, UserType::Parent}) {
        Open(StatusPlace::Game, adult, false);
        TapAndWait("MenuButton");
        TapAndWait("SmallMenu/Logout");
        // The code dialog comes first. Closing it with the cross must not lead on to the logout
        // question.
        EXPECT_FALSE(device.Sees("Logout/Yes"));
        TapAndWait("TeacherCode/Close");
        EXPECT_FALSE(device.Sees("Logout/Yes"));

        TapAndWait("MenuButton");
        TapAndWait("SmallMenu/Logout");
        for (const char digit : std::string("4186")) device.Tap("Keys/" + std::string(1, digit));
        // No button confirms the code: after the last digit, half a second is enough for the
        // question to appear.
        device.RunFor(0.5f);
        EXPECT_TRUE(device.Sees("Logout/Yes"));

        Open(StatusPlace::Game, adult, true);
        TapAndWait("MenuButton");
        // In teacher mode the question comes without a code, and the menu is the big one instead
        // of the small one.
        TapAndWait("BigMenu/Logout");
        EXPECT_TRUE(device.Sees("Logout/Yes"));
    }
}

TEST_F(StatusMenus, TheBadgeAsksForTheTeacherCodeBeforeALogout) {
    Open(StatusPlace::MainMenu, UserType::Teacher, false);
    EXPECT_EQ(device.TextOf("UserBadge/UserName"), "Odile Varnhout");
    TapAndWait("UserBadge");
    TapAndWait("SmallMenu/Logout");
    TapAndWait("TeacherCode/Close");
    EXPECT_FALSE(device.Sees("Yes"));

    // Even with the login marked as run out, the way through code and question must end with the
    // badge showing nobody.
    device.login.hasRunOut = true;
    TapAndWait("UserBadge");
    TapAndWait("SmallMenu/Logout");
    for (const char digit : std::string("4186")) device.Tap("Keys/" + std::string(1, digit));
    device.RunFor(0.5f);
    TapAndWait("Yes", 1);
    EXPECT_EQ(device.TextOf("UserBadge"), "Not logged in");
}

TEST_F(StatusMenus, ShowTheClassCodeThatTheServerKnowsOrElseTheOldOne) {
    device.Seat("ada");
    profiles::IProfile& ada = *device.profiles.Get("ada");
    SetGroups(ada, {{.id = "a", .name = "3A", .code = "OLD12"}});
    device.profiles.SetCurrent(device.profiles.Get("ada"));
    // The same class id as in the profile, but with a newer name and code, so the text on the
    // board tells which source was used.
    device.school.classes = {{.id = "a", .name = "3B", .code = "NEW34"}};
    const auto code = [&] {
        std::string letters;
        // Joins the boxes, one letter after another, and adds the message, as in "NEW34 Class code
        // for 3B".
        for (const auto* box : Scenes::FindComponents<CodeInputItemView>()) letters += box->Content();
        return letters + " " + device.TextOf("ClassCode/Message");
    };
    Open(StatusPlace::Game, UserType::Student, true);
    TapAndWait("MenuButton");
    TapAndWait("MediumMenu/ClassCode", 1);
    EXPECT_EQ(code(), "NEW34 Class code for 3B");
    // Beside the board, the menu is there again.
    TapAndWait("ClassCode/Overlay");
    device.school.failure = kNever;
    // The menu button is not tapped again, because the tap beside the board has brought the menu
    // back.
    TapAndWait("MediumMenu/ClassCode", 3);
    EXPECT_FALSE(device.Sees("ClassCode/Board"));
    device.RunFor(1);
    // The server has not answered, so the board falls back on the name and the code stored with
    // the child.
    EXPECT_EQ(code(), "OLD12 Class code for 3A");
    TapAndWait("Board/Close");
    // The cross closes the menu together with the board, unlike the tap beside it.
    EXPECT_EQ(Tiles(), "");

    // In two classes, the child chooses.
    AddGroup(ada, {.id = "b", .name = "Chess"});
    device.school.failure = nullptr;
    Open(StatusPlace::Game, UserType::Student, true);
    TapAndWait("MenuButton");
    TapAndWait("MediumMenu/ClassCode");
    // With two classes a list comes before the board, with one row for each; the last row is the
    // class just added.
    const auto rows = Scenes::FindComponents<DisplayClassCodeButton>();
    ASSERT_EQ(rows.size(), 2);
    ui::Node::Get<Button>(rows.back()->Object()).Activate();
    device.RunFor(1.5f);
    // Chess has no code in the profile and is unknown to the server, so the boxes show NULL in
    // place of one.
    EXPECT_EQ(code(), "NULL Class code for Chess");
}

TEST_F(StatusMenus, MayLoseTheirSceneAtAnyMoment) {
    device.Seat("ada");
    device.profiles.SetCurrent(device.profiles.Get("ada"));
    for (const char* way : {"ClassCode", "Logout", "ChangeProfile", "Settings"}) {
        // Unloads the scene after 0, 3, 6 and so on up to 39 frames, which gives 14 moments for
        // each way, spread over the opening of the dialog.
        for (int frames = 0; frames < 40; frames += 3) {
            SCOPED_TRACE(testing::Message() << way << " " << frames);
            Open(StatusPlace::Game, UserType::Student, true);
            TapAndWait("MenuButton");
            device.Tap("MediumMenu/" + std::string(way));
            device.RunFrames(frames);
            Close();
            // Gives whatever was still waiting when the scene went a few frames to carry on
            // without it.
            device.RunFrames(5);
        }
    }
}

}  // namespace
