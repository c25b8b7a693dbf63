#include <fmt/core.h>
#include <gmock/gmock.h>

#include "accounts/base/SceneCustomizer.h"
#include "accounts/dialogs/CrashReportMetadataUpdater.h"
#include "accounts/install/AccountServicesScriptableInstaller.h"
#include "engine/canvas/Node.h"
#include "engine/canvas/Probe.h"
#include "engine/core/Json.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "framework/scenes/ISceneContextLoader.h"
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
        engine::Json deployment = engine::ParseJson(settings);
        deployment["AppContextScriptableInstaller"]["serviceLayer"] = "school";
        deployment["AccountServices"]["loginAccessMode"] = mode;
        framework::Deployment::Use(deployment.dump());
        app.Start(scene);
    }
    void Restart() {
        app.Restart();
        Start();
    }
    bool Appears(const char* path) {
        return app.RunUntil([&] { return app.Sees(path); });
    }

    std::size_t CountWarnings(const char* about) const {
        return std::ranges::count_if(app.Logs(), [about](const engine::LogEntry& entry) {
            return entry.type == engine::LogType::Warning && engine::Contains(entry.message, about);
        });
    }

    std::string mode = "Offline";
    // What else the deployment says.
    std::string settings = "{}";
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
    app.Resolve<gui::IAppContextServiceLayer>().GoToParentArea();
    app.ArriveIn("ScLoginAccess");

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

TEST_F(School, NotesAtOnceWhoPlaysForWhoeverLooksAfterACrash) {
    using Note = accounts::CrashReportMetadataUpdater::Metadata;
    const auto note = [&] {
        return engine::FromJsonText<Note>(engine::Files::Read(app.AppFile().parent_path() / "crash-metadata.json"));
    };
    Start();
    ASSERT_TRUE(Appears("Student"));
    EXPECT_EQ(note().usertype, "none");
    app.RunFor(1);
    app.Tap("Student");
    const auto& profiles = app.Resolve<profiles::IProfileManager>();
    ASSERT_TRUE(app.RunUntil([&] { return profiles.Current() != nullptr; }));
    EXPECT_EQ(note().usertype, "Student");
    EXPECT_EQ(note().currentProfile, profiles.Current()->Id());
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

TEST_F(School, OffersTheDeploymentsOwnPicturesIfThereAreAny) {
    const std::size_t shipped = accounts::ProfileAvatarBundle().avatarSprites.size();
    struct Case {
        const char* pictures;
        std::size_t offered;
    };
    for (const auto& [pictures, offered] : {Case{R"(["Avatars/owl", "Avatars/lost", "Avatars/fox"])", 2},
                                            {"[]", shipped},
                                            {R"(["Avatars/lost"])", shipped}}) {
        settings = fmt::format(R"({{"ProfileAvatarBundle": {{"avatarSprites": {}}}}})", pictures);
        const std::size_t warnings = CountWarnings("The shipped ones stay");
        Restart();
        EXPECT_EQ(app.Resolve<accounts::ProfileAvatarBundle>().avatarSprites.size(), offered) << pictures;
        EXPECT_EQ(CountWarnings("The shipped ones stay") - warnings, offered == shipped ? 1 : 0) << pictures;
    }
}

TEST_F(School, CoversAChangeOfSceneAsTheDeploymentSaysButNeverWithNothing) {
    Start();
    ASSERT_TRUE(Appears("Teacher"));
    app.RunFor(1);
    app.Tap("Teacher");
    app.ArriveIn("MainMenu");
    for (const auto& [transition, isWall] :
         {std::pair{"Transitions/QuibWall", true}, {"Transitions/Lost", false}, {"Prefab/MenuWin", false}}) {
        settings = fmt::format(R"({{"AccountServices": {{"transition": "{}"}}}})", transition);
        Restart();
        app.ArriveIn("MainMenu");
        app.Tap("Profiles");
        app.RunFor(0.5f);
        for (const char* key : {"4", "1", "8", "6"}) app.Tap("Keys/" + std::string(key));
        EXPECT_EQ(app.RunUntil([&] { return app.Sees("QuibWall"); }, 2), isWall);
        EXPECT_TRUE(app.RunUntilScene("ProfileManagement"));
        EXPECT_EQ(CountWarnings(fmt::format("no cover \"{}\"", transition).c_str()), isWall ? 0 : 1);
    }
}

TEST_F(School, ADeploymentCanKeepTouchesFromPressingAndTryAnExpiredLogin) {
    settings = R"({"AccountServices": {"accessibility": {"isEnabled": true, "isTouchBlockerEnabled": true}}})";
    Start();
    ASSERT_TRUE(Appears("Teacher"));
    app.RunFor(1);
    const engine::Vector2 teacher = engine::Probe::Find("Choice/Teacher").Pen().Bounds().Center();
    app.Tap(teacher);
    app.RunFor(2);
    EXPECT_EQ(app.SceneName(), "ScLoginAccess");
    for (int taps = 0; taps < 2; ++taps) app.Tap(teacher);
    app.ArriveIn("MainMenu");

    settings = R"({"AccountServices": {"loginRefresh": {"simulateExpired": true}}})";
    Restart();
    EXPECT_TRUE(app.RunUntilScene("MainMenu"));
    EXPECT_TRUE(app.RunUntil([&] { return app.TextOf("UserBadge") == "Not logged in"; }));
}

TEST_F(School, WithTouchesBlockedTheGameIsPlayedAsEverAndItsStatusMenuAsTheSchoolsScreens) {
    settings = R"({"AccountServices": {"accessibility": {"isEnabled": true, "isTouchBlockerEnabled": true}}})";
    const auto tapTwice = [this](const char* path) {
        ASSERT_TRUE(Appears(path)) << path;
        app.RunFor(1);
        const engine::Vector2 place = engine::Probe::Find(path).Pen().Bounds().Center();
        for (int taps = 0; taps < 2; ++taps) app.Tap(place);
    };
    Start();
    tapTwice("Choice/Teacher");
    app.ArriveIn("MainMenu");
    app.Await(app.Resolve<profiles::ISyncProfileManager>().SynchronizedAddAndSelect(
        std::make_shared<profiles::Profile>("ada", "Ada"), {}));
    Restart();
    app.ArriveIn("MainMenu");
    tapTwice("Launch");
    app.ArriveIn("Intro");

    app.Tap("Buttons/Play");
    app.ArriveIn("IntroLevel1");
    app.EscapeTo("MathPlay");
    app.EscapeTo("ScMenuLevel");
    app.TapPicture("Scenes/ScMenuLevel/Open");
    app.ArriveIn("MathPlay");
    app.EscapeTo("ScMenuLevel");
    app.EscapeTo("ScMenuChap");
    app.TapPicture("ile1");
    app.ArriveIn("ScMenuLevel");

    app.Tap("MenuButton");
    app.RunFor(1);
    app.Tap(engine::Probe::Find("ChangeProfile").Pen().Bounds().Center());
    app.RunFor(2);
    EXPECT_EQ(app.SceneName(), "ScMenuLevel");
    tapTwice("ChangeProfile");
    app.ArriveIn("MainMenu");
}

TEST_F(School, EachOfItsScenesHasPlacesForABuildsOwnObjects) {
    using namespace accounts;
    SceneCustomizationContainer::SceneCustomElement flag;
    flag.anchor = engine::kBottom;
    flag.prefab = [](engine::SceneObject& place) -> engine::SceneObject& {
        return Mount(engine::ui::Stack("Flag").Plate({}).Size(40, 20), place);
    };
    const auto bundle = std::make_shared<ScriptableSceneCustomElementBundle>();
    bundle->elements = {flag};
    Start();
    for (const char* scene : {"ScLoginAccess", "MainMenu", "ProfileManagement"}) {
        app.Resolve<AccountServicesScriptableInstaller::SceneInstallers>().push_back({scene, {bundle}});
        app.Await(app.Resolve<framework::ISceneContextLoader>().LoadSceneAsync(scene, engine::LoadSceneMode::Single,
                                                                               framework::LoadSceneRelationship::None));
        app.RunFor(1);
        EXPECT_TRUE(app.Sees("Flag")) << scene;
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
