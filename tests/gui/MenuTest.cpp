/*
 * Drives a small menu with a simulated finger, keyboard and window, and checks what is loaded,
 * drawn and heard. RoomBuilder turns a Look into a scene whose Room and Witness write their life
 * events into one shared Diary, so a test can read in what order one scene ends and the next
 * begins. The Menus fixture registers such scenes, starts the services and opens the title; Open
 * then empties the diary and the list of sounds, so that a test sees what it caused itself. Time
 * moves when the bench runs frames, so fades and loads are given RunFor or RunFrames before they
 * are checked.
 */
#include "gui/menu/Menu.h"

#include <gmock/gmock.h>
#include <malloc.h>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Node.h"
#include "engine/core/Errors.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/GUITexture.h"
#include "engine/graphics/Screen.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/SceneObject.h"
#include "engine/support/TestBench.h"
#include "framework/scenes/SceneContext.h"
#include "gui/app/AudioManager.h"
#include "gui/input/MouseController.h"
#include "gui/input/MouseFinger.h"
#include "gui/menu/FadeInOutTransitioner.h"
#include "gui/menu/GuiTextureRatioFitter.h"
#include "gui/screen/GUIUtility.h"
#include "gui/support/KitServices.h"
#include "gui/text/TextMesh.h"
#include "gui/util/TextureUtility.h"
#include "gui/widgets/Popup.h"
#include "gui/widgets/PopupXEliminationError.h"

namespace gui {
namespace {

using namespace engine;
using framework::SceneContext;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char* kTitle = "Intro";
constexpr const char* kOptions = "ScOption";
constexpr const char* kClick = "Sons/SndEff_click_sound";

struct Look {
    const char* background;
    const char* headingKey;
    const char* music;
};

constexpr Look kTitleLook{"Images/fond/Fond1", "MenuLevel.Title", "Music/SndLoop_Game_WhilePlaying"};
constexpr Look kOptionsLook{"Images/fond/Fond3", "LanguageName", "Music/SndLoop_Game_1"};

using Diary = std::vector<std::string>;

void ShowPopup(const std::string& key) {
    SceneObject& object = SceneObject::Create("Popup");
    object.AddComponent<TextMesh>().characterSize = 0.12f;
    object.AddComponent<TextMeshLocalizer>();
    object.AddComponent<Popup>(key);
}

// A screen with a bit of everything: background, heading, music, both popups and three buttons.
class Room : public Menu {
public:
    Room(Look look, Diary& diary) : m_Look(look), m_Diary(diary) {}

private:
    void InternalAwake() override {
        m_Diary.push_back("menu wakes");
        CreateBackButton("");
        CreateOptionsButton();
        const auto help = std::make_shared<CVButton>("Help", Vector2{0.5f, 0.75f}, Vector2{80, 80},
                                                     Texture::Load("Images/HUD/solution"));
        // One tap opens both popups, so a test can use Help to get the input block of the first
        // and the sliding warning of the second.
        help->InputUp.Add(*this, [this] {
            ShowPopup("Intro.ConfirmQuit");
            m_Warning.OpenPopup();
        });
        ButtonManager::Instance().AddButton(help);
        AudioManager::PlayMusic(m_Look.music);
    }
    void InternalOnDestroy() override { m_Diary.push_back("menu goes"); }
    bool BackButtonReturnsWhereItBelongs() const override { return true; }

    void Update() override {
        // A true result from InternalUpdate holds the warning still for that frame.
        if (!InternalUpdate()) m_Warning.Update();
    }
    void OnGUI() override {
        Menu::OnGUI();
        // Once the menu is leaving, the heading, the warning and the buttons are no longer drawn;
        // what Menu::OnGUI draws still is.
        if (IsLeavingScene()) return;
        FontManager::GUILabelCenteredInRect(GUIUtility::AdaptToScreenRect({212, 40, 600, 80}), m_Look.headingKey,
                                            FontManager::Type::Title, 4, FontManager::Localise::Yes);
        m_Warning.OnGUI();
        ButtonManager::Instance().OnGUI();
    }

    Look m_Look;
    // A reference, because the diary must outlive the room: "menu goes" is written while the room
    // is being destroyed.
    Diary& m_Diary;
    PopupXEliminationError m_Warning;
};

// Bound in the container under three roles, so that the diary shows when the container starts,
// when it is disposed and when its late disposal comes, relative to the menu's own waking and
// going.
class Witness : public IInitializable, public IDisposable, public ILateDisposable {
public:
    explicit Witness(Diary* diary) : m_Diary(*diary) {}
    void Initialize() override { m_Diary.push_back("container starts"); }
    void Dispose() override { m_Diary.push_back("container is disposed"); }
    void LateDispose() override { m_Diary.push_back("container ends"); }

private:
    Diary& m_Diary;
};

SceneEntry::Builder RoomBuilder(Look look, Diary& diary) {
    // The look is copied because the builder is stored in a SceneEntry and runs again whenever its
    // scene is loaded. The diary is held by reference, so the entries of successive scenes end up
    // in the same list.
    return [look, &diary](Scene& scene) {
        SceneContext::Create(scene, {.install = [&](Container& container) { container.Bind<Witness>(&diary); }});
        scene.CreateObject("Camera").AddComponent<Camera>();
        SceneObject& background = scene.CreateObject("Background");
        // Anchors the picture at the middle of the screen, so that whatever the fitter lets hang
        // over is shared between both sides.
        background.m_LocalPosition = {0.5f, 0.5f, 0};
        background.AddComponent<GuiTextureRatioFitter>(
            GUITexture::AddTo(background, Texture::Load(look.background), {0, 0, 1024, 768}));
        scene.CreateObject("Menu").AddComponent<Room>(look, diary);
    };
}

class Menus : public testing::Test {
protected:
    Menus() {
        settings = &test::StartKitServices(host).Resolve<AppStatusManager>();
        Open(kTitle);
    }

    // Changes the scene without going through the menu, hence without a fade. Two frames let the
    // new scene come up before the records are emptied; emptied earlier, they would still receive
    // its "menu wakes" and its music.
    void Open(const char* scene) {
        SceneContext::LoadScene(scene, LoadSceneMode::Single, {});
        bench.RunFrames(2);
        diary.clear();
        bench.TakeSounds();
    }

    void Tap(std::string_view name) {
        const ButtonPtr button = ButtonManager::Instance().GetButton(name);
        // ASSERT_TRUE leaves this helper alone, not the calling test, which goes on without the
        // tap having happened.
        ASSERT_TRUE(button) << name;
        bench.Tap(button->GetTrueRect().Center());
    }

    std::string SceneAfterFading() {
        // Two seconds outlast the normal fade, which needs about 0.5 s to cover the screen before
        // the scene changes.
        bench.RunFor(2);
        return Scenes::Active().Name();
    }

    // Dereferences the result unchecked, so a scene with a menu must be loaded.
    static Menu& CurrentMenu() { return *Scenes::FindComponent<Menu>(); }

    // Declared before the scene entries and the bench, and so destroyed after them: the builders
    // hold references to it, and rooms may still write to it while the bench comes down.
    Diary diary;
    const SceneEntry title{kTitle, RoomBuilder(kTitleLook, diary)};
    const SceneEntry options{kOptions, RoomBuilder(kOptionsLook, diary)};
    const SceneEntry third{"Third", RoomBuilder(kTitleLook, diary)};
    test::TestBench bench;
    std::shared_ptr<test::FakeHost> host = std::make_shared<test::FakeHost>();
    AppStatusManager* settings = nullptr;
};

TEST_F(Menus, AFingerWalksThereAndBackTwentyTimesAndLeavesNothingBehind) {
    const auto walk = [&](const char* button, const char* scene, const Look& look, const char* heading) {
        Tap("Help");
        // The popup blocks input for about a second, so a shorter wait would make the next tap go
        // unheard.
        bench.RunFor(1.2f);
        Tap(button);
        EXPECT_EQ(SceneAfterFading(), scene);
        // The old scene must be wholly gone, its container included, before the next container
        // starts, and the container must run before the menu wakes. The exchange leaves the diary
        // empty for the next walk.
        EXPECT_THAT(std::exchange(diary, {}), ElementsAre("menu goes", "container is disposed", "container ends",
                                                          "container starts", "menu wakes"));
        // Two taps give one click, as Help is silent. The music is heard on each walk because the
        // two looks have different tracks.
        EXPECT_THAT(bench.TakeSounds(), ElementsAre(kClick, look.music));
        EXPECT_THAT(bench.Drawn().Texts(), ElementsAre(heading));
        EXPECT_FALSE(bench.Drawn().HasPicture("black64"));
    };

    std::size_t memoryWhenWarm = 0;
    for (int round = 0; round < 20 && !HasFailure(); ++round) {
        walk("Options", kOptions, kOptionsLook, "English");
        walk("Back", kTitle, kTitleLook, "Pick a level");
        // Measured after the second round, when both scenes have been loaded twice and what is
        // loaded once and kept is already counted. The 18 rounds that follow may add less than 16
        // KB. Should the loop stop in its first round, the mark stays 0 and the memory check fails
        // as well.
        if (round == 1) memoryWhenWarm = mallinfo2().uordblks;
    }

    // The bench's own list of sounds is what may grow.
    constexpr std::size_t kAllowance = 16 * 1024;
    EXPECT_LT(mallinfo2().uordblks, memoryWhenWarm + kAllowance);
    EXPECT_EQ(Scenes::Loaded().size(), 1u);
    EXPECT_EQ(Scenes::FindComponents<FadeInOutTransitioner>().size(), 1u);
    // The Back, Options and Help buttons of the one room still open; more would mean that earlier
    // rooms had left theirs behind.
    EXPECT_EQ(ButtonManager::Instance().Buttons().size(), 3u);
}

TEST_F(Menus, TheSceneChangesOnlyOnceTheScreenIsCovered) {
    // Each speed is tested from both sides: 0.02 s before its time the old menu still stands, at
    // 0.48 s or 0.14 s, and within the next 0.1 s the change must come with the fader fully
    // opaque.
    for (const auto& [fading, seconds] : {std::pair{Menu::Fading::Normal, 0.5f}, {Menu::Fading::Fast, 0.16f}}) {
        Open(kTitle);
        CurrentMenu().LoadScene(kOptions, fading);
        bench.RunFor(seconds - 0.02f);
        EXPECT_THAT(diary, IsEmpty());
        // The buttons go as soon as the fade begins, well before the menu that made them.
        EXPECT_THAT(ButtonManager::Instance().Buttons(), IsEmpty());
        ASSERT_TRUE(bench.RunUntil([&] { return !diary.empty(); }, 0.1f));
        EXPECT_EQ(Menu::Fader().Alpha(), 1);
    }
}

TEST_F(Menus, WithoutFadingThereIsNoFader) {
    CurrentMenu().LoadScene(kOptions, Menu::Fading::None);
    // Without a fade the first request is final: this second one, made in the same frame, is
    // dropped. During a fade it is the other way round, and the later request wins.
    CurrentMenu().LoadScene("Third", Menu::Fading::None);
    bench.RunFrames(2);
    EXPECT_EQ(Scenes::Active().Name(), kOptions);
    EXPECT_FALSE(SceneObject::Find("FaderGO"));
    EXPECT_EQ(SceneAfterFading(), kOptions);
}

TEST_F(Menus, TheFadeFreezesTheGamesCanvasesAndLeavesTheHostsAlone) {
    std::string clicked;
    const auto mount = [&](std::string name, int depth, Vector2 corner) -> SceneObject& {
        ui::Node button = ui::Text(name, {}).Says(name).At(corner).Size(90, 90).OnClick([&, name] { clicked += name; });
        // Mounted among the kept objects, so the canvases do not depend on the menu scene that is
        // about to be left.
        return Mount(ui::Layer("Canvas", depth, {button}), Scenes::Kept());
    };
    SceneObject& game = mount("Game", depth::kGameCanvas, kLeft);
    SceneObject& host = mount("Host", depth::kDialog, kRight);
    bench.RunFrames();
    CurrentMenu().LoadScene(kOptions);
    // The left edge at half of the 768 pixels of height, where the Game button stands. The fade
    // has begun, so this tap must go unanswered while the one on the host's dialog gets through.
    bench.Tap(Vector2{20, 384});
    bench.Tap("Host");
    EXPECT_EQ(clicked, "Host");

    // With both canvases destroyed, the difference shows in the picture: the fade goes on drawing
    // the game's canvas as it was when frozen, while the host's was left live and disappears.
    game.Destroy();
    host.Destroy();
    bench.RunFrames();
    EXPECT_TRUE(bench.Drawn().HasText("Game"));
    EXPECT_FALSE(bench.Drawn().HasText("Host"));
}

TEST_F(Menus, ASecondRequestDuringTheFadeReplacesTheFirst) {
    CurrentMenu().LoadScene(kOptions);
    bench.RunFor(0.2f);
    CurrentMenu().LoadScene("Third");
    EXPECT_EQ(SceneAfterFading(), "Third");
    // A single waking proves that the options scene was not built on the way and then thrown away.
    EXPECT_EQ(std::ranges::count(diary, "menu wakes"), 1);
}

TEST_F(Menus, EscapeGoesHomeOnceHoweverOftenItIsPressed) {
    Menu::sceneToLoadBackOnReturn = "Third";
    bench.PressKey(Key::Escape);
    bench.PressKey(Key::Escape);
    EXPECT_EQ(SceneAfterFading(), "Third");
    // One click for two presses, so the second was ignored. No music is listed because "Third" has
    // the same track as the title, and a track that is already playing is not started again.
    EXPECT_THAT(bench.TakeSounds(), ElementsAre(kClick));
}

TEST_F(Menus, EscapeIsNotForAMenuBehindADialog) {
    using namespace engine::ui;
    Menu::sceneToLoadBackOnReturn = "Third";
    // The backdrop fills the layer and takes clicks, which is what puts the menu behind it out of
    // reach of the Escape key.
    const Node dialog = Layer("Dialog", depth::kDialog, {Stack("Backdrop").Fill().Clickable()});
    SceneObject& open = Mount(dialog, Scenes::Active());
    bench.PressKey(Key::Escape);
    EXPECT_NE(SceneAfterFading(), "Third");
    open.Destroy();
    bench.PressKey(Key::Escape);
    EXPECT_EQ(SceneAfterFading(), "Third");
}

TEST_F(Menus, AnUnknownSceneLeavesTheMenuInWorkingOrder) {
    CurrentMenu().LoadScene("Nowhere");
    // The plain load reports the unknown name at once, before a frame has run; the asynchronous
    // one below is given frames first. Afterwards the Options button must still work, so neither
    // failure may leave the menu in its leaving state.
    EXPECT_THAT(bench.TakeErrors(), ElementsAre("Failure to load level: Nowhere"));
    CurrentMenu().LoadSceneAsync("Nowhere");
    bench.RunFrames();
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(testing::HasSubstr("Nowhere")));
    Tap("Options");
    EXPECT_EQ(SceneAfterFading(), kOptions);
}

TEST_F(Menus, ButtonsAndPopupGoWithAMenuThatTheHostEnds) {
    Tap("Help");
    bench.RunFrames(2);
    // Set before the scene is opened, since the menu makes its buttons on waking; the new one then
    // has no Options button.
    host->m_AllowsOptions = false;
    Open(kOptions);
    EXPECT_FALSE(ButtonManager::Instance().IsButtonPresent("Options"));
    // The popup was still open when its scene went. That this tap is heard shows that its input
    // block went with it.
    Tap("Back");
    EXPECT_EQ(SceneAfterFading(), kTitle);
}

TEST_F(Menus, APopupHoldsTheInputUntilItsTimeIsUpOrItIsClicked) {
    Tap("Help");
    bench.RunFrames(2);
    Tap("Options");
    // The tap on Options landed while the popup held the input, so no change of scene has begun.
    EXPECT_FALSE(CurrentMenu().IsLeavingScene());
    bench.RunFor(0.8f);
    EXPECT_TRUE(bench.Drawn().HasText("Do you want to stop playing?"));
    bench.RunFor(0.2f);
    EXPECT_FALSE(MouseController::m_InputBlocked);

    Tap("Help");
    bench.RunFrames(2);
    // The middle of the 1024 by 768 window. A click there ends the popup at once and gives the
    // input back without waiting for its time.
    bench.Tap({512, 384});
    EXPECT_FALSE(SceneObject::Find("Popup"));
    EXPECT_FALSE(MouseController::m_InputBlocked);
}

TEST_F(Menus, TextsFollowTheLanguageWhileTheyShow) {
    // The options room has "LanguageName" as its heading, so its text names the current language
    // and changes visibly when the L key steps from English to French.
    Open(kOptions);
    ShowPopup("Play");
    bench.RunFrames();
    EXPECT_THAT(bench.Drawn().Texts(), ElementsAre("English", "Play"));
    bench.PressKey(Key::L);
    bench.RunFrames();
    EXPECT_THAT(bench.Drawn().Texts(), ElementsAre("Français", "Jouer"));
}

TEST_F(Menus, EverythingKeepsItsPlaceWhileTheWindowIsResized) {
    Tap("Help");
    // Long enough for the warning to have slid up, and short of the time at which it slides away
    // again.
    bench.RunFor(0.5f);
    for (const auto& [width, height] : {std::pair{1024, 768}, {1366, 768}, {1920, 1080}, {700, 900}}) {
        bench.Resize(width, height);
        bench.RunFrames(2);
        bench.Screenshot(fmt::format("menu-{}x{}", width, height));
        const Vector2 screen = GUIUtility::DeviceSize();
        const Vector2 corner = Screen::PlaceInWindow().Position();
        const auto placeOf = [&](const char* picture) {
            // Positions are taken relative to the screen's corner, because in the upright 700 by
            // 900 window the screen does not start at the window's own corner. A picture that was
            // not drawn makes at(0) throw, which fails the test.
            return bench.Drawn().Pictures(picture).at(0).Bounds().Moved(Vector2{} - corner);
        };

        const Rect background = placeOf("Fond1");
        // The background must reach both opposite corners of the screen, give or take a pixel, and
        // still keep 4:3. At 1920 by 1080 that means a picture of at least 1920 by 1440, which
        // hangs over above and below.
        EXPECT_TRUE(background.Grown(1).Contains({}) && background.Grown(1).Contains(screen)) << background;
        EXPECT_NEAR(background.width / background.height, 4 / 3.0f, 0.01f);
        EXPECT_EQ(placeOf("MenuBtnU").Position(), Vector2{});
        // The gap of 15 is in units of a screen 1024 wide and grows with the width: at 1920 pixels
        // it is 28.125.
        EXPECT_NEAR(placeOf("btnOptions").YMax(), screen.y - 15 * screen.x / 1024, 0.1f);
        EXPECT_NEAR(placeOf("xEliminationError").XMax(), screen.x, 0.1f);
        // The open warning keeps 2% of its height below the edge, hence the wide tolerance.
        EXPECT_NEAR(placeOf("xEliminationError").YMax(), screen.y, 10);
        EXPECT_NEAR(bench.Drawn().FindText("Pick a level")->Center().x - corner.x, screen.x / 2, 1);
    }
}

// A host's dialog lies on the whole window, over the bars. What the game hangs over the edge of its screen lies
// beneath.
TEST_F(Menus, StandBetweenBarsInAWindowThatIsTooUprightOrTooWide) {
    std::string clicked;
    const auto mount = [&](std::string name, int depth, Vector2 corner, Vector2 offset) -> SceneObject& {
        ui::Node button = ui::Stack(name).Plate({}).At(corner, offset).Size(60, 60);
        return Mount(ui::Layer("Canvas", depth, {button.OnClick([&, name] { clicked += name + " "; })}),
                     Scenes::Kept());
    };
    // Pushed 30 outwards in both directions, so that a 60 by 60 button has the screen's corner at
    // its middle and hangs over into the bar.
    const SceneObject& game = mount("Game", depth::kGameCanvas, kBottomRight, {30, -30});
    const SceneObject& host = mount("Host", depth::kDialog, kTopLeft, {});
    const struct {
        Vector2 window;
        Rect screen;
    } cases[] = {{{600, 1000}, {0, 260, 600, 480}}, {{3440, 1080}, {424, 0, 2592, 1080}}};
    for (const auto& [window, screen] : cases) {
        bench.Resize(RoundToInt(window.x), RoundToInt(window.y));
        bench.RunFrames();
        EXPECT_EQ(Screen::PlaceInWindow(), screen);
        // The game's canvas measures itself by the screen between the bars, whereas the host's
        // takes its shape from the whole window.
        EXPECT_EQ(game.GetComponent<CanvasRect>()->Size() * game.GetComponent<CanvasRect>()->PixelsPerUnit(),
                  screen.Size());
        EXPECT_EQ(host.GetComponent<CanvasRect>()->GetShape(), window.x < window.y ? Shape::Upright : Shape::Wide);

        const std::vector<DrawCommand> plates = bench.Drawn().Pictures(Texture::White());
        // In drawing order these are the game's button, the two bars and the host's button, so the
        // bars cover the first and lie beneath the last.
        ASSERT_EQ(plates.size(), 4);
        EXPECT_TRUE(plates.front().Bounds().Contains(screen.Position() + screen.Size()));
        EXPECT_EQ(plates.back().Bounds().Position(), Vector2{});

        const Vector2 edge = screen.Position() + screen.Size();
        const Vector2 outwards = screen.x > 0 ? Vector2{3, 0} : Vector2{0, 3};
        // The first tap hits the host's button in the window's corner, over the bar where there is
        // one. The second hits the game's button just inside the screen. The third lands 3 pixels
        // inside the bar, at (597, 743) in the upright window, where the hidden part of that
        // button must not answer.
        for (const Vector2 place : {Vector2{3, 3}, edge - Vector2{3, 3}, edge - Vector2{3, 3} + outwards * 2}) {
            bench.Tap(place);
        }
        EXPECT_EQ(std::exchange(clicked, {}), "Host Game ");
    }

    CurrentMenu().Destroy();
    bench.RunFrames(2);
    // The bars go with the menu: without one, the screen is the whole window again.
    EXPECT_EQ(Screen::Size(), Screen::WindowSize());
}

TEST_F(Menus, AWorldTextShrinksToItsPlaceButNeverToNothing) {
    const auto fitted = [&](float targetWidth) -> TextMesh& {
        SceneObject& object = SceneObject::Create("Text");
        auto& mesh = object.AddComponent<TextMesh>();
        mesh.text = "A rather long heading";
        object.AddComponent<TextMeshConstraints>(targetWidth);
        bench.RunFrames();
        return mesh;
    };
    // The lower bound keeps the text from being shrunk much further than its place demands. A
    // target of 0 could not be met at all, so there the scale stops at 0.1.
    EXPECT_THAT(fitted(3).Width(), testing::AllOf(testing::Le(3), testing::Gt(2.3f)));
    EXPECT_NEAR(fitted(0).Object().m_LocalScale.x, 0.1f, 0.001f);
}

TEST_F(Menus, AScreenPictureIsFittedToTheWindowAndThenAnswersTheFinger) {
    bench.Resize(2048, 1536);
    bench.RunFrames();
    SceneObject& tile = SceneObject::Create("Tile");
    GUITexture::AddTo(tile, Texture::White(), {100, 100, 50, 50});
    EXPECT_EQ(Menu::FindAndAdaptToScreenRect("Tile", Menu::InsetFit::Stretch), &tile);

    // The window is twice 1024 by 768, so the fitted tile reaches from 200 to 300, counted from
    // the bottom, while the finger counts from the top. At 290 the press would miss a tile left at
    // 100 to 150.
    bench.Press({290, 1536 - 290});
    EXPECT_TRUE(MouseFinger::TestButtonDown(&tile));
    bench.Release();
    EXPECT_TRUE(MouseFinger::TestButtonUp(&tile));
    tile.SetActive(false);
    EXPECT_FALSE(MouseFinger::TestButtonUp(&tile));
}

TEST(PictureSlots, AMissingOrBrokenPictureLeavesTheOldOne) {
    using Missing = TextureUtility::DoUponMissing;
    test::TestBench bench;
    bench.AddResource("Images/Torn.png", "no picture");
    const Texture* slot = nullptr;
    TextureUtility::LoadFromBytes(slot, kTitleLook.background, Missing::FAIL);
    TextureUtility::LoadFromBytes(slot, "Images/Torn", Missing::JUST_WARN);
    EXPECT_THROW(TextureUtility::LoadFromBytes(slot, "Images/Absent", Missing::FAIL), Error);
    // The slot still holds what the first call put there, although the second met a broken picture
    // and the third threw. Comparing pointers works because loading the same name again yields the
    // same texture.
    EXPECT_EQ(slot, Texture::Load(kTitleLook.background));
}

TEST(LastBoxWarning, SlidesUpStaysAndSlidesAway) {
    test::TestBench bench;
    PopupXEliminationError warning;
    bench.AddHooks({.update = [&] { warning.Update(); }, .onGUI = [&] { warning.OnGUI(); }});
    // Gives the picture's top edge, or 768, the bottom of the window, when it is not drawn. Each
    // call moves the clock on, so the times in the checks below add up.
    const auto topAfter = [&](float seconds) {
        bench.RunFor(seconds);
        const auto pictures = bench.Drawn().Pictures("xEliminationError");
        return pictures.empty() ? 768 : pictures.front().rect.y;
    };
    // The open warning shows 98% of its height. A smaller y is higher up, so overshooting means
    // going below this value.
    const float openTop = 768 - 0.98f * Texture::Load("Images/HUD/xEliminationError")->Size().y;

    warning.OpenPopup();
    EXPECT_LT(topAfter(0.2f), openTop) << "it overshoots";
    EXPECT_FLOAT_EQ(topAfter(1), openTop);
    warning.OpenPopup();
    EXPECT_FLOAT_EQ(topAfter(0.05f), openTop) << "opening again does not make it jump";
    // Counted from the second opening, the warning still stands at 3.3 s, is sliding away at 3.5 s
    // and is gone at 3.75 s.
    EXPECT_FLOAT_EQ(topAfter(3.25f), openTop);
    EXPECT_GT(topAfter(0.2f), openTop);
    EXPECT_EQ(topAfter(0.25f), 768);
    EXPECT_FALSE(warning.IsOpen());

    warning.OpenPopup();
    bench.RunFor(1);
    // Cancelling closes the warning but keeps its position, so the next opening finds it already
    // at the top.
    warning.CancelAnimation();
    EXPECT_FALSE(warning.IsOpen());
    warning.OpenPopup();
    EXPECT_FLOAT_EQ(topAfter(0.05f), openTop) << "it goes on from where it was";
}

}  // namespace
}  // namespace gui
