/*
 * Runs the app with two small test scenes, Hall and Garden, whose back buttons lead to each other,
 * and checks what begins and ends with a scene. RoomService and Room write their steps into the
 * fixture's story, which the tests compare with the expected order; a scene's menu is destroyed
 * before its container is disposed, so Room may use its service to the last. Further tests use the
 * same app for the language key, the fader, the debug overlay and objects meant for one host.
 */
#include <gmock/gmock.h>
#include <malloc.h>

#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"
#include "framework/persistence/IDataStorageManager.h"
#include "framework/scenes/SceneContext.h"
#include "gui/app/AudioManager.h"
#include "gui/app/ProfileContext.h"
#include "gui/debug/DebugManager.h"
#include "gui/menu/FadeInOutTransitioner.h"
#include "gui/menu/Menu.h"
#include "gui/text/FontManager.h"
#include "gui/text/TextManager.h"
#include "gui/widgets/PopupXEliminationError.h"
#include "shell/hosts/ServiceLayerModeComponent.h"
#include "shell/root/AppContextScriptableInstaller.h"
#include "shell/support/TestApp.h"

namespace {

using namespace engine;
using namespace gui;
using namespace testing;

using Story = std::vector<std::string>;

constexpr Vector2 kBackButton{30, 30};

// Tells when its container starts and ends, and checks that the outer ones stand all the while.
class RoomService : public IInitializable, public IDisposable, public ILateDisposable {
public:
    RoomService(std::string room, Story* story, framework::IDataStorageManager& stores)
        : m_Room(std::move(room)), m_Story(*story), m_Stores(stores) {}

    void Initialize() override { Tell("start"); }
    void Dispose() override { Tell("dispose"); }
    void LateDispose() override { Tell("late"); }

    void Tell(const std::string& what) {
        m_Story.push_back(m_Room + " " + what);
        // The line just written serves as the message, so a failure names the room and the step at
        // which an outer service was missing.
        EXPECT_TRUE(m_Stores.Get("app") && m_Stores.Get("auto") && ProfileContext::Instance()) << m_Story.back();
        EXPECT_TRUE(AppContextLayerHelper::implementation) << m_Story.back();
    }

private:
    std::string m_Room;
    Story& m_Story;
    framework::IDataStorageManager& m_Stores;
};

// A screen with a little of everything, whose back button leads to the other room.
class Room : public Menu {
public:
    Room(std::string other, std::string music) : m_Other(std::move(other)), m_Music(std::move(music)) {}

    void Inject(Container& container) override {
        Menu::Inject(container);
        m_Service = &container.Resolve<RoomService>();
    }

private:
    void InternalAwake() override {
        // The service has told its start by now, as the container is initialised before the menu
        // in its scene awakes.
        m_Service->Tell("create");
        CreateBackButton(m_Other);
        AudioManager::PlayMusic(m_Music);
        m_Popup.OpenPopup();
    }
    void InternalOnDestroy() override { m_Service->Tell("destroy"); }

    void Update() override {
        if (!InternalUpdate()) m_Popup.Update();
    }

    void OnGUI() override {
        Menu::OnGUI();
        if (IsLeavingScene()) return;
        FontManager::GUILabelCenteredInRect({0, 0, Screen::Size().x, Screen::Size().y}, "Play",
                                            FontManager::Type::Title, 4, FontManager::Localise::Yes);
        m_Popup.OnGUI();
        ButtonManager::Instance().OnGUI();
    }

    std::string m_Other;
    std::string m_Music;
    RoomService* m_Service = nullptr;
    PopupXEliminationError m_Popup;
};

class AppLife : public Test {
protected:
    SceneEntry::Builder RoomBuilder(std::string other, std::string music) {
        // The names are copied, as the builder runs at each load of the scene, long after this
        // call has returned; each load thus gets its own container, service and menu.
        return [=, this](Scene& scene) {
            const auto install = [&](Container& container) { container.Bind<RoomService>(scene.Name(), &story); };
            framework::SceneContext::Create(scene, {.install = install});
            scene.CreateObject("Menu").AddComponent<Room>(other, music);
        };
    }

    // A failed ASSERT_TRUE leaves only this function, so the test that called it goes on.
    void WalkTo(const std::string& room) {
        app.Tap(kBackButton);
        ASSERT_TRUE(app.RunUntilScene(room));
        app.RunFrames(2);
    }

    // Declared before the app and so destroyed after it: services still write into the story while
    // the app ends. The two scenes also come first, as the app starts in the Hall.
    Story story;
    const SceneEntry hall{"Hall", RoomBuilder("Garden", "Music/SndLoop_Game_0")};
    const SceneEntry garden{"Garden", RoomBuilder("Hall", "Music/SndLoop_Game_1")};
    test::TestApp app{"Hall"};
};

TEST_F(AppLife, TwentyWalksThereAndBackEndEachSceneInOrderAndLeaveNothingBehind) {
    std::size_t bytesWhenWarm = 0;
    for (int walk = 0; walk < 20; ++walk) {
        story.clear();
        // Each visit makes a new container, so the one of this Hall must be gone once the walk is
        // back, though another Hall is active then.
        const std::weak_ptr<Container> left = Scenes::Active().GetContainer();
        WalkTo("Garden");
        WalkTo("Hall");
        ASSERT_EQ(Join(story, ", "),
                  "Hall destroy, Hall dispose, Hall late, Garden start, Garden create, "
                  "Garden destroy, Garden dispose, Garden late, Hall start, Hall create");
        ASSERT_TRUE(left.expired());
        // Taken after the fifth walk, when what is loaded just once is there; the fifteen walks
        // that follow may add less than 32768 bytes in all.
        if (walk == 4) bytesWhenWarm = mallinfo2().uordblks;
    }
    // The bench's own lists of sounds and log lines grow a little.
    EXPECT_LT(mallinfo2().uordblks, bytesWhenWarm + 32 * 1024);
    EXPECT_EQ(Scenes::Loaded().size(), 2u);
    EXPECT_EQ(Scenes::FindComponents<Component>().size(), 5u)
        << "the keeper of the full screen, the menu, and one fader with its canvas and rect";
    EXPECT_THAT(app.TakeSounds(), Contains("Music/SndLoop_Game_1").Times(20));
}

TEST_F(AppLife, TheEndInTheMiddleOfASceneChangeGoesFromTheInsideOut) {
    app.Tap(kBackButton);
    story.clear();
    // The change has only begun, so no word of the Garden may turn up. Both globals checked below
    // outlive the Hall's last step, as RoomService tests, but not the app.
    app.Restart();
    EXPECT_THAT(story, ElementsAre("Hall destroy", "Hall dispose", "Hall late"));
    EXPECT_FALSE(ProfileContext::Instance());
    EXPECT_FALSE(AppContextLayerHelper::implementation);
}

TEST_F(AppLife, TextsFollowTheLanguage) {
    const std::string before = TextManager::Instance().Get("Play");
    EXPECT_TRUE(app.Drawn().HasText(before));
    app.PressKey(Key::L);
    EXPECT_FALSE(app.Drawn().HasText(before));
    EXPECT_TRUE(app.Drawn().HasText(TextManager::Instance().Get("Play")));
}

TEST_F(AppLife, TheFaderCoversQuicklyAndUncoversOnlyForASceneOfTheGame) {
    const SceneEntry hostScreen{"WithoutMenu", [](Scene&) {}};
    const SceneEntry gameScreen{"WithMenu", [](Scene& scene) { scene.CreateObject("Menu").AddComponent<Menu>(); }};
    // The last command is drawn on top, so its alpha tells how far the fader covers the screen;
    // any other texture in front counts as 0.
    const auto coverAfter = [&](float seconds) {
        app.RunFor(seconds);
        const DrawCommand& front = app.Drawn().commands.back();
        return front.texture == Texture::Load("Images/Fx/black64") ? front.color.a : 0;
    };
    Menu::Fader().FadeOut();
    // Half covered after 0.25 s means about 0.5 s for the whole way.
    EXPECT_NEAR(coverAfter(0.25f), 0.5, 0.04);
    EXPECT_FALSE(Menu::Fader().IsFadeCompleted());
    Scenes::Load("WithoutMenu", LoadSceneMode::Additive);
    EXPECT_EQ(coverAfter(2), 1);
    Scenes::Load("WithMenu", LoadSceneMode::Additive);
    // Uncovering is slower: a quarter is left after 0.75 s, so it takes about 1 s, and 0.75 + 0.3
    // s is past the end.
    EXPECT_NEAR(coverAfter(0.75f), 0.25, 0.04);
    EXPECT_EQ(coverAfter(0.3f), 0);
    Menu::Fader().SetFastFading(true);
    Menu::Fader().FadeOut();
    EXPECT_EQ(coverAfter(0.2f), 1);
}

TEST_F(AppLife, TheDKeyStepsThroughTheDebugOverlay) {
    // Eleven rules are one more than the overlay lists, so Move0 drops out while Move1 is still
    // there.
    for (int move = 0; move < 11; ++move) DebugManager::RegisterRuleExecute("Move" + std::to_string(move), {}, "Clic");
    DebugManager::SetLevelId("1-04");
    DebugManager::NotifyBlockInput(true, "Swap");
    app.PressKey(Key::D);
    EXPECT_THAT(app.Drawn().Texts(),
                IsSupersetOf({"1-04", "BlockedInput = Swap", "Rule: 0 Move1 Clic", "Rule: 0 Move10 Clic"}));
    EXPECT_FALSE(app.Drawn().HasText("Rule: 0 Move0 Clic"));
    app.PressKey(Key::D);
    EXPECT_TRUE(app.Drawn().HasText("1-04"));
    EXPECT_FALSE(app.Drawn().HasText("Last rules:"));
    app.PressKey(Key::D);
    EXPECT_FALSE(app.Drawn().HasText("1-04"));
}

TEST_F(AppLife, AnObjectMeantForAnotherHostIsSwitchedOff) {
    for (const ServiceLayer host : {ServiceLayer::Default, ServiceLayer::Corvane}) {
        SceneObject& object = SceneObject::Create("OnlyInOneHost");
        object.AddComponent<shell::ServiceLayerModeComponent>(host);
        EXPECT_EQ(object.IsActiveSelf(), host == ServiceLayer::Default);
    }
}

// Login is listed in the second entry only and Intro nowhere. Hub is in both, and the error about
// the hub manager shows that the first entry, Tovari, has won.
TEST(AppContext, TheFirstSelectionThatListsTheSceneChoosesTheHost) {
    const test::TestBench bench;
    const shell::AppContextScriptableInstaller installer{
        .serviceLayerSelections = {{{"Hub"}, ServiceLayer::Tovari}, {{"Login", "Hub"}, ServiceLayer::Corvane}}};
    EXPECT_EQ(installer.ChooseServiceLayer("Login"), ServiceLayer::Corvane);
    EXPECT_EQ(installer.ChooseServiceLayer("Intro"), ServiceLayer::Default);
    Container container;
    EXPECT_THAT([&] { installer.InstallBindings(container, "Hub"); },
                ThrowsMessage<InvalidOperationError>(HasSubstr("no hub manager")));
}

}  // namespace
