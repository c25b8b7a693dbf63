#include <gmock/gmock.h>

#include "accounts/mainmenu/MainMenuController.h"
#include "accounts/profiles/ProfileSelectorController.h"
#include "accounts/profiles/ProfileViewInstallers.h"
#include "accounts/support/TeacherDevice.h"
#include "engine/tasks/Waits.h"

namespace {

using namespace accounts;
using namespace engine;
using namespace engine::ui;
using profiles::PlaySessionPtr;
using profiles::ProfilePtr;

// Starting a game takes half a second, and may fail.
struct Games : profiles::ProfileSessionManager {
    struct Session : profiles::ProfileSession {
        Session(ProfilePtr profile, Games& home) : ProfileSession(std::move(profile)), games(home) {}
        ~Session() override { End(); }

        Task<PlaySessionPtr> Start() override {
            Setup();
            games.story += "start " + Profile()->Id() + " ";
            co_await Delay(0.5f);
            if (games.fails) throw Error("no game");
            co_return PlaySession();
        }
        Task<PlaySessionPtr> Reload() override { return Start(); }
        Task<PlaySessionPtr> Quit() override { return TearDown(); }
        Games& games;
    };

    using ProfileSessionManager::ProfileSessionManager;
    profiles::ProfileSessionPtr CreateProfileContext(const ProfilePtr& profile) override {
        return std::make_shared<Session>(profile, *this);
    }

    std::string story;
    bool fails = false;
};

class MainMenu : public testing::Test {
protected:
    void Open() {
        games.Initialize();
        device.Open("Menu");
    }
    void Build(Scene& scene) {
        SceneObject& controllers = scene.CreateObject("Controllers");
        auto& controller = controllers.AddComponent<MainMenuController>();
        Mount(Embed<MainMenuView>("MainMenu").Into(controller.screen), scene);
        ProfileSelectorView& selector = controller.screen->ProfileSelector();
        controllers.AddComponent<ProfileSelectorController>().profileSelectorView = selector;
        selector.Object().AddComponent<ProfileViewContext>(ProfileViewRefresherInstaller{.refreshOnSelected = true});
        framework::SceneContext::Create(scene, {.install = [this](Container& own) {
                                            own.BindBorrowed<profiles::IProfileSessionManager>(games);
                                            own.BindInstance(std::make_shared<MainMenuController::Settings>());
                                        }});
    }

    test::TeacherDevice device;
    Games games{device.profiles};
    const SceneEntry entry{"Menu", [this](Scene& scene) { Build(scene); }};
};

TEST_F(MainMenu, OffersTheChildrenByNameAndLaunchesOneOnce) {
    for (const char* name : {"Zoe", "Ada", "Bo"}) device.Seat(name);
    device.profiles.SetCurrent(device.profiles.Get("Bo"));
    Open();
    EXPECT_FALSE(device.Sees("TutorArrow"));
    EXPECT_EQ(device.TextOf("ProfileSelector/Name"), "Bo");
    device.Tap("Next");
    EXPECT_EQ(device.TextOf("ProfileSelector/Name"), "Zoe");
    device.Tap("Next");
    EXPECT_EQ(device.TextOf("ProfileSelector/Name"), "Ada");
    device.TakeSounds();
    const Vector2 launch = device.PlaceOf("Launch");
    for (int tap = 0; tap < 10; ++tap) device.Tap(launch);
    device.RunFor(1);
    EXPECT_EQ(games.story, "start Ada ");
    EXPECT_THAT(device.TakeSounds(), testing::Contains("Sons/start").Times(1));
    EXPECT_TRUE(games.IsPlaying(*device.profiles.Current()));
}

TEST_F(MainMenu, AGameThatDoesNotStartCanBeTriedAgainAndNobodyCountsAsPlaying) {
    device.Seat("Ada");
    games.fails = true;
    Open();
    for (int tries = 0; tries < 2; ++tries) {
        device.Tap("Launch");
        device.RunFor(1);
        EXPECT_THAT(device.TakeErrors(), testing::ElementsAre(testing::HasSubstr("no game")));
        EXPECT_FALSE(games.GetCurrent());
    }
    EXPECT_EQ(games.story, "start Ada start Ada ");

    // The game's first scene has replaced the menu by then.
    const SceneEntry elsewhere{"Elsewhere", [](Scene&) {}};
    device.Tap("Launch");
    device.RunFor(0.2f);
    device.Open("Elsewhere");
    device.RunFor(1);
    EXPECT_THAT(device.TakeErrors(), testing::ElementsAre(testing::HasSubstr("no game")));
    EXPECT_FALSE(games.GetCurrent());
}

TEST_F(MainMenu, WithoutAChildItPointsAtTheWayToTheFirst) {
    Open();
    EXPECT_TRUE(device.Sees("TutorArrow"));
    EXPECT_FALSE(device.Sees("ProfileSelector"));
}

}  // namespace
