/*
 * Drives a language menu through a test bench, from the tap on its launcher to the texts that
 * change. The fixture registers a scene by name, and Open loads it through Build, which gives the
 * scene a context with the localization services, mounts the labels and the menu and stores the
 * controller that the tests reach into. A test that changes the installer therefore does so before
 * Open.
 */
#include <gmock/gmock.h>

#include "engine/graphics/Texture.h"
#include "engine/support/TestBench.h"
#include "framework/kit/Kit.h"
#include "framework/localization/AccountServicesLocales.h"
#include "framework/localization/LocaleManager.h"
#include "framework/localization/LocaleSelectionMenuController.h"
#include "framework/localization/Localizer.h"
#include "framework/scenes/SceneContext.h"

namespace {

using namespace engine;
using namespace framework;
using namespace framework::kit;
using testing::ElementsAre;
using testing::IsEmpty;

// A screen with a launcher, one label that names its key and one that a Localizer serves.
class LanguageMenu : public testing::Test {
protected:
    void Open() {
        Scenes::Load("Screen");
        bench.RunFrames();
    }

    // The 0.3 seconds cover the menu's opening or closing. A test that must see what a tap does at
    // once calls bench.Tap and checks before it lets time run.
    void TapAndWait(std::string_view path) {
        bench.Tap(path);
        bench.RunFor(0.3f);
    }

    void Build(Scene& scene) {
        SceneContext::Create(scene, {.install = [this](Container& container) { installer.Install(container); }});
        const auto localize = [](Label& label) {
            // Unlike Keyed, this label gets no key itself: the Localizer on the same object sets
            // its text, so both ways of translating are covered.
            label.Object().AddComponent<Localizer>().AddField(label, "text", "Corvane.No");
        };
        const Nodes answers{Text("Keyed", kBody, "Corvane.Yes"), Text("Served", kBody).Set<Label>(localize)};
        Mount(Layer("Screen", depth::kHostScreen,
                    {Row("Answers", {.gap = 16}, answers).At(kBottom),
                     Embed<LocaleSelectionMenuController>("Language").Into(controller)}),
              scene);
    }

    GlocalizationScriptableInstaller installer = AccountServicesGlocalization();
    Ref<LocaleSelectionMenuController> controller;
    // The builder uses this fixture, and members are destroyed in reverse order, so the bench goes
    // first, then this entry, then the controller and the installer that Build works with.
    const SceneEntry entry{"Screen", [this](Scene& scene) { Build(scene); }};
    test::TestBench bench;
};

TEST_F(LanguageMenu, APickReachesEveryTextAtOnceAndClosesTheMenu) {
    Open();
    EXPECT_FALSE(bench.Sees("LanguageMenu"));
    TapAndWait("LanguageLauncher");
    std::vector<std::string> names;
    for (const auto* row : controller->myLocaleChoiceMenu->LocaleSelectionMenuButtons()) names.push_back(row->Label());
    EXPECT_THAT(names, ElementsAre("English", "Français", "Norsk", "Suomi"));

    bench.Tap("fr-FR");
    EXPECT_EQ(bench.TextOf("Title"), "Langue");
    EXPECT_EQ(bench.TextOf("Keyed"), "Oui");
    EXPECT_EQ(bench.TextOf("Served"), "Non");
    EXPECT_EQ(bench.TextOf("LanguageLauncher"), "Français");
    EXPECT_EQ(controller->myLocaleChoiceMenuLauncher->Flag()->Name(), "Flag_fr-FR");
    bench.RunFor(0.3f);
    EXPECT_FALSE(bench.Sees("LanguageMenu"));
}

TEST_F(LanguageMenu, TheCrossAndATapBesideItCloseItAndChangeNothing) {
    Open();
    for (const char* way : {"Close", "Overlay"}) {
        TapAndWait("LanguageLauncher");
        TapAndWait(way);
        EXPECT_FALSE(bench.Sees("LanguageMenu")) << way;
        EXPECT_EQ(bench.TextOf("Keyed"), "Yes");
    }
}

TEST_F(LanguageMenu, ItHasNoFaultInAnyLanguageOrShape) {
    Open();
    // Keeps the menu open after a pick, so that four cultures can be tapped in a row. English
    // comes last, which gives the next screen size the same starting language.
    controller->myLocaleChoiceMenu->closeOnLocaleSelection = false;
    for (const auto [width, height] : {std::array{375, 667}, {390, 844}, {1024, 768}, {1920, 1080}}) {
        bench.Resize(width, height);
        bench.RunFrames();
        EXPECT_THAT(bench.ScreenFaults(), IsEmpty()) << width;
        TapAndWait("LanguageLauncher");
        for (const char* culture : {"fr-FR", "nb-NO", "fi-FI", "en-US"}) {
            bench.Tap(culture);
            EXPECT_THAT(bench.ScreenFaults(), IsEmpty()) << width << " " << culture;
        }
        TapAndWait("Close");
    }
}

TEST_F(LanguageMenu, WithOneLanguageThereIsNoLauncher) {
    installer.settings->locales.resize(1);
    Open();
    EXPECT_FALSE(bench.Sees("LanguageLauncher"));
}

TEST_F(LanguageMenu, ACultureHasOneRowAndTheMenuOneLauncher) {
    Open();
    LocaleSelectionMenu& menu = *controller->myLocaleChoiceMenu;
    EXPECT_THROW(menu.AddLocaleSelectionButton("fr-FR", "Encore", nullptr), ArgumentError);
    menu.RemoveLocaleSelectionButton("fr-FR");
    EXPECT_THROW(menu.RemoveLocaleSelectionButton("fr-FR"), ArgumentError);
    // Three rows are left after the removal. Setting the same menu again fills it anew, so the
    // count is 4 and not 7.
    controller->SetLocaleChoiceMenu(&menu);
    EXPECT_EQ(menu.LocaleSelectionMenuButtons().size(), 4);

    SceneObject& second = Mount(Embed<LanguageLauncher>("Second").At(kTopRight), controller->Object());
    controller->SetLocaleChoiceMenuLauncher(second.GetComponent<LanguageLauncher>());
    TapAndWait("LanguageLauncher");
    EXPECT_FALSE(menu.Visible());
    TapAndWait("Second");
    EXPECT_TRUE(menu.Visible());
}

TEST_F(LanguageMenu, ItsSceneMayGoAtEveryFrameOfItsOpening) {
    Container& root = SceneContext::CreateRoot([this](Container& container) { installer.Install(container); });
    const SceneEntry served{
        "Screen", [](Scene& scene) {
            Mount(Layer("Screen", depth::kHostScreen, {Embed<LocaleSelectionMenuController>("Language")}), scene);
        }};
    // Each round unloads the scene 0 to 15 frames after the tap. The locale lives in the root
    // container and outlasts the scene: round 0 shows English and leaves fi-FI, round 1 shows
    // Suomi and leaves en-US.
    for (int frames = 0; frames < 16; ++frames) {
        Open();
        EXPECT_EQ(bench.TextOf("LanguageLauncher"), frames % 2 ? "Suomi" : "English");
        bench.Tap("LanguageLauncher");
        bench.RunFrames(frames);
        Scenes::Unload(*Scenes::Find("Screen"));
        // Runs while the scene is gone, so a handler that the menu had left registered would be
        // called here.
        root.Resolve<LocaleManager>().SetLocaleUI(frames % 2 ? "en-US" : "fi-FI");
    }
}

}  // namespace
