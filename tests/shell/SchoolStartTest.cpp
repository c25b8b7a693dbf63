#include <fmt/core.h>
#include <gmock/gmock.h>

#include "accounts/base/UserType.h"
#include "framework/settings/Deployment.h"
#include "gui/app/AppStatus.h"
#include "gui/app/AppStatusManager.h"
#include "gui/app/AudioManager.h"
#include "gui/app/IAppContextServiceLayer.h"
#include "profiles/sync/ISyncProfileManager.h"
#include "shell/support/MenuApp.h"

namespace test {
namespace {

using namespace testing;

struct School : Test {
    void Start(const std::string& scene = "") {
        framework::Deployment::Use(fmt::format(
            R"({{"AppContextScriptableInstaller": {{"serviceLayer": "school"}}, "AccountServices": {{"loginAccessMode": "{}"}}}})",
            mode));
        app.Start(scene);
    }
    void Restart() {
        app.Restart();
        Start();
    }
    bool Appears(const char* path) {
        return app.RunUntil([&] { return app.Sees(path); });
    }

    std::string mode = "Offline";
    MenuApp app;
};

TEST_F(School, EachWayToLogInHasItsFirstScreen) {
    for (const auto& [name, screen] : {std::pair{"Offline", "UserTypeSelection"},
                                       {"TeacherStudent", "UserTypeSelection"},
                                       {"Teacher", "TeacherLogin"}}) {
        mode = name;
        Restart();
        EXPECT_TRUE(Appears(screen)) << name;
        EXPECT_EQ(app.Resolve<gui::IAppContextServiceLayer>().Type(), gui::ServiceLayer::Corvane);
    }
    mode = "Homework";
    EXPECT_THROW(Restart(), engine::ArgumentError);
}

TEST_F(School, WithoutAServerAStudentJoinsAClassAndIsWelcomedBackInTheGamesOwnLanguage) {
    Start();
    ASSERT_TRUE(Appears("Student"));
    app.Tap("LanguageLauncher");
    app.RunFor(0.5f);
    app.Tap("fr-FR");
    app.RunFor(0.5f);
    app.Tap("UserTypeSelection/Student");
    ASSERT_TRUE(Appears("JoinClass"));
    app.RunFor(1);
    app.Type("OT");
    // Beside the boxes.
    app.Tap({20, 400});
    app.Type("TER");
    app.Tap("JoinClass/Validate");
    ASSERT_TRUE(Appears("AvatarSelection"));
    app.RunFor(1);
    app.Tap("AvatarSelection/Validate");
    app.ArriveIn("Intro");
    EXPECT_EQ(app.Resolve<gui::AppStatusManager>().GetCurrentLanguage(), gui::Language::French);

    Restart();
    ASSERT_TRUE(Appears("WelcomeBack"));
    EXPECT_EQ(app.Resolve<profiles::IProfileManager>().Current()->Nickname(), "Mira");
}

TEST_F(School, OnceItHasAccountsNobodyIsLoggedInWhoHasOnlyTriedTheGame) {
    for (const auto& [role, screen] : {std::pair{"Student", "JoinClass"}, {"Teacher", "UserBadge"}}) {
        mode = "Offline";
        Restart();
        ASSERT_TRUE(Appears(role));
        app.RunFor(1);
        app.Tap(role);
        ASSERT_TRUE(Appears(screen));
        mode = "TeacherStudent";
        Restart();
        EXPECT_TRUE(Appears("UserTypeSelection/Student")) << role;
    }
    // The child stays on the list until the next login.
    EXPECT_THAT(app.TakeErrors(), Each(HasSubstr("Authentication is not ready")));
}

TEST_F(School, AdultsComeToTheMainMenuAndNobodyCanLogOutWithoutAServer) {
    for (const char* adult : {"Teacher", "Parent"}) {
        app.Restart();
        std::filesystem::remove_all(app.AppFile().parent_path());
        Start();
        ASSERT_TRUE(Appears(adult));
        app.RunFor(1);
        app.Tap(adult);
        app.ArriveIn("MainMenu");
        app.Tap("UserBadge");
        app.RunFor(1);
        EXPECT_TRUE(app.Sees("Tiles/Quit"));
        EXPECT_FALSE(app.Sees("Tiles/Logout"));
    }
}

TEST_F(School, ItsSoundsAreAsLoudAsTheGamesAre) {
    Start();
    ASSERT_TRUE(Appears("Teacher"));
    app.RunFor(1);
    app.Tap("Teacher");
    app.ArriveIn("MainMenu");
    for (const char* child : {"ada", "bo"}) {
        app.Await(app.Resolve<profiles::ISyncProfileManager>().SynchronizedAddAndSelect(
            std::make_shared<profiles::Profile>(child, child), {}));
    }
    Restart();
    app.ArriveIn("MainMenu");
    app.Tap("ProfileSelector/Next");
    EXPECT_EQ(app.Sounds().back().name, "Sons/profileSwitchAudio");
    EXPECT_EQ(app.Sounds().back().volume, gui::AppStatus().soundEffectVol);

    gui::AudioManager::AddSoundEffectVol(-1);
    const std::size_t before = app.Sounds().size();
    app.Tap("ProfileSelector/Next");
    app.Tap("Launch");
    app.ArriveIn("Intro");
    ASSERT_GT(app.Sounds().size(), before + 1);
    for (const PlayedSound& sound : std::span(app.Sounds()).subspan(before)) {
        if (sound.playback == engine::Playback::Once) EXPECT_EQ(sound.volume, 0) << sound.name;
    }
}

TEST_F(School, AProfileWithoutAStudentCanBeMadeOnlyWhereNoLogoutTakesIt) {
    for (const char* each : {"Offline", "TeacherStudent"}) {
        mode = each;
        app.Restart();
        Start("ProfileManagement");
        ASSERT_TRUE(Appears("Actions/Import"));
        EXPECT_EQ(app.Sees("Actions/Create"), mode == "Offline") << mode;
    }
}

}  // namespace
}  // namespace test
