#include <gmock/gmock.h>

#include "accounts/accessibility/AccessibilityManager.h"
#include "accounts/accessibility/AccessibilitySettingMenuView.h"
#include "accounts/accessibility/AccessibleBypassComponents.h"
#include "accounts/accessibility/AccessibleUIGroupRootViewAdapter.h"
#include "accounts/support/SchoolStage.h"
#include "engine/canvas/PointerArea.h"
#include "engine/canvas/Probe.h"
#include "engine/canvas/ScrollView.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"

namespace {

using namespace accounts;
using namespace engine;
using namespace framework::kit;
using testing::ElementsAre;
using testing::IsEmpty;

struct Voice : ISpeech {
    void Say(const Utterance& utterance) override {
        last = utterance;
        said.push_back(utterance.text);
    }
    std::vector<std::string> Take() { return std::exchange(said, {}); }

    Utterance last;
    std::vector<std::string> said;
};

// A screen with two buttons, and whatever else a test brings.
class ReadAloud : public testing::Test {
protected:
    void Open(AccessibilityInstaller::Settings settings, Nodes more = {}) {
        stage.reset();
        const Nodes buttons{PrimaryButton("Play", "Corvane.UserType.Student").OnClick([this] { ++clicks; }),
                            RoundButton("Next", Tone::Secondary, "Icons/Next").With<SpokenName>("Corvane.Spoken.Next")};
        Nodes screens{Layer("Screen", depth::kHostScreen, {Row("Buttons", {.gap = 9}, buttons)}), FocusRing::Layer()};
        screens.insert(screens.end(), more.begin(), more.end());
        stage.emplace(screens, [this, settings](Container& container) {
            AccessibilityInstaller{settings}.InstallBindings(container);
            container.Resolve<AccessibilityManager>().Manager().speech = voice;
        });
    }

    AccessibilityManager& Manager() { return stage->Get<AccessibilityManager>(); }
    // The name of what the ring is on, if it is anywhere.
    std::string Target() {
        const Control* const target = Scenes::FindComponent<FocusRing>()->Target();
        return target ? target->Object().Name() : "";
    }

    static constexpr AccessibilityInstaller::Settings kOn{.isEnabled = true, .isReaderEnabled = true};
    const std::shared_ptr<Voice> voice = std::make_shared<Voice>();
    int clicks = 0;
    std::optional<test::SchoolStage> stage;
};

TEST_F(ReadAloud, FollowsTheKeysAndTheFingerInTheLanguageOfTheScreen) {
    Open(kOn);
    EXPECT_THAT(voice->Take(), ElementsAre("Student"));
    stage->PressKey(Key::Tab);
    stage->RunFrames();
    EXPECT_THAT(voice->Take(), ElementsAre("Next"));
    stage->Tap("Play");
    stage->RunFrames(2);
    EXPECT_EQ(clicks, 1);
    EXPECT_THAT(voice->Take(), ElementsAre("Student"));

    Manager().SetSpeechRate(8);
    stage->SetLanguage("fr-FR");
    EXPECT_EQ(voice->last, (Utterance{"Élève", "fr-FR", 60}));
}

TEST_F(ReadAloud, ReadsADialogFromItsHeadingAndTellsWhatASwitchBecomes) {
    Ref<SceneObject> dialog;
    const Nodes sheet{Text("Title", kTitle, "Corvane.Settings.Title"),
                      Switch("Reader", "Corvane.Accessibility.Reader")};
    Open(kOn,
         {Layer("Dialog", depth::kDialog, {Backdrop("Overlay"), Sheet("Sheet", 500, sheet)}).Hidden().Into(dialog)});
    voice->Take();
    dialog->SetActive(true);
    stage->RunFrames(2);
    EXPECT_THAT(voice->Take(), ElementsAre("Settings. Read aloud. No"));
    stage->PressKey(Key::Return);
    stage->RunFrames();
    EXPECT_THAT(voice->Take(), ElementsAre("Read aloud. Yes"));
    dialog->SetActive(false);
    stage->RunFrames(2);
    EXPECT_EQ(Target(), "Play");
}

TEST_F(ReadAloud, IsSilentOrAwayAsTheSettingsSay) {
    Open({.isReaderEnabled = true});
    EXPECT_EQ(Target(), "");
    Manager().SetEnable(false);
    EXPECT_THAT(voice->Take(), IsEmpty());
    Manager().SetEnable(true);
    stage->RunFrames(2);
    EXPECT_THAT(voice->Take(), ElementsAre("Move from item to item. Yes", "Student"));
    Manager().SetReaderEnabled(false);
    stage->PressKey(Key::Tab);
    stage->RunFrames();
    EXPECT_EQ(Target(), "Next");
    EXPECT_THAT(voice->Take(), ElementsAre(""));

    Open({.useStub = true, .isEnabled = true, .isReaderEnabled = true});
    EXPECT_EQ(Target(), "");
    EXPECT_FALSE(Manager().IsActived());
}

TEST_F(ReadAloud, RemembersWhatTheUserHasChosen) {
    Open({.saveEnabledState = true});
    Manager().SetEnable(true);
    Manager().SetReaderEnabled(true);
    Manager().SetSpeechRate(7);
    stage->RunFrames();
    stage->Restart();
    Scenes::Load("SchoolStage");
    stage->RunFrames(2);
    EXPECT_EQ(voice->last, (Utterance{"Student", "en-US", 40}));
}

TEST_F(ReadAloud, WithTouchesBlockedATapOnlyReadsAndADoubleTapPresses) {
    Open({.isEnabled = true, .isReaderEnabled = true, .isTouchBlockerEnabled = true});
    voice->Take();
    const Vector2 next = Probe::Find("Next").Pen().Bounds().Center();
    const Vector2 play = Probe::Find("Play").Pen().Bounds().Center();
    stage->Tap(next);
    stage->RunFrames(2);
    EXPECT_THAT(voice->Take(), ElementsAre("Next"));
    stage->Tap(play);
    stage->RunFrames(2);
    EXPECT_EQ(clicks, 0);
    for (const int pressed : {1, 1, 2}) {
        stage->Tap(play);
        EXPECT_EQ(clicks, pressed);
    }
}

TEST_F(ReadAloud, WithTouchesBlockedAListStillFollowsTheFingerAndTheWheel) {
    Ref<ScrollView> list;
    const Node rows = Column("Rows", {}, {PaperButton("Child").Size(300, 900)});
    Open({.isEnabled = true, .isTouchBlockerEnabled = true},
         {Layer("List", depth::kHostScreen, {Scroll("Children", rows).Size(300, 300).Into(list)})});
    const Vector2 middle = Probe::Find("Children").Pen().Bounds().Center();
    ASSERT_EQ(list->NormalizedPosition().y, 1);
    stage->Drag(middle, middle - Vector2{0, 100});
    const float dragged = list->NormalizedPosition().y;
    EXPECT_LT(dragged, 0.95f);
    stage->RunFor(3);
    const float rested = list->NormalizedPosition().y;
    Input::Post(WheelEvent{-1});
    stage->RunFrames();
    EXPECT_LT(list->NormalizedPosition().y, rested);
}

// The dialog of the settings.
class ReaderSettings : public ReadAloud {
protected:
    ReaderSettings() {
        Open(kOn, {Embed<AccessibilitySettingMenuView>("Settings").Into(menu)});
        menu->SetVisible(true);
        stage->RunFor(0.3f);
    }

    Ref<AccessibilitySettingMenuView> menu;
};

TEST_F(ReaderSettings, SwitchTheReaderWithTheNavigationAndAreReported) {
    EXPECT_THAT(stage->analytics->Take(), IsEmpty());
    stage->Tap("Navigation");
    EXPECT_FALSE(Manager().IsEnabled());
    EXPECT_FALSE(Manager().IsReaderEnabled());
    stage->Tap("Reader");
    EXPECT_FALSE(Manager().IsReaderEnabled()) << "It can't be had without the other";
    EXPECT_THAT(stage->analytics->Take(), ElementsAre("Toggle Accessibility Navigation enable=False",
                                                      "Toggle Accessibility Reader enable=False"));
    for (const auto& [value, rate] : {std::pair{2.5f, 2}, {3.5f, 4}, {2.6f, 3}}) {
        Node::Get<Slider>(Probe::Find("Slider").Object()).SetValue(value);
        EXPECT_EQ(Manager().SpeechRate(), rate);
    }
}

TEST_F(ReaderSettings, FitTheirDialogInEachLanguageAndShape) {
    for (const char* culture : {"en-US", "fr-FR", "nb-NO", "fi-FI"}) {
        stage->SetLanguage(culture);
        for (const auto& [width, height] : {std::pair{390, 844}, {1024, 768}, {1920, 1080}}) {
            stage->Resize(width, height);
            stage->RunFrames(2);
            EXPECT_THAT(stage->ScreenFaults(), IsEmpty()) << culture << width;
        }
    }
    stage->Resize(1024, 768);
    stage->RunFrames(2);
    stage->Screenshot("AccessibilityMenu");
}

TEST_F(ReadAloud, StandInsPassClicksOnAndGatherTexts) {
    Ref<PointerArea> area;
    Ref<AccessibleBypassPointerClickHandlerButton> click;
    Ref<AccessibleByPassPointerDownUpHandlerButton> downUp;
    Ref<AccessibleBypassLocalizedTextContainerLabel> gathered;
    Ref<SceneObject> texts;
    const auto text = [](const char* name, const char* key) {
        return Text(name, kBody, key).With<AccessibleBypassLocalizedText>();
    };
    const Nodes parts{Stack("Area").Size(99, 99).With<PointerArea>().Into(area),
                      PaperButton("Click").With<AccessibleBypassPointerClickHandlerButton>().Into(click),
                      PaperButton("DownUp").With<AccessibleByPassPointerDownUpHandlerButton>().Into(downUp),
                      Column("Texts", {}, {text("One", "Corvane.Yes"), text("Two", "Corvane.No")}).Into(texts),
                      Text("Gathered", kBody).With<AccessibleBypassLocalizedTextContainerLabel>().Into(gathered)};
    Open(kOn, {Layer("StandIns", depth::kHostScreen, {Column("All", {}, parts).Then([&](SceneObject&) {
                         gathered->parent = texts;
                         click->target = area;
                         downUp->target = area;
                     })})});
    std::string heard;
    area->onClick.Add(*stage, [&](const PointerData&) { heard += "click "; });
    area->onPointerDown.Add(*stage, [&](const PointerData&) { heard += "down "; });
    area->onPointerUp.Add(*stage, [&](const PointerData&) { heard += "up "; });
    stage->Tap("Click");
    stage->Tap("DownUp");
    EXPECT_EQ(heard, "click down up ");

    EXPECT_EQ(stage->TextOf("Gathered"), "Yes No");
    texts->FindChild("One")->SetActive(false);
    stage->RunFrames();
    EXPECT_EQ(stage->TextOf("Gathered"), "No");

    Open({.useStub = true}, {Layer("StandIns", depth::kHostScreen, {parts[1]})});
    EXPECT_FALSE(stage->Sees("Click"));
}

TEST_F(ReadAloud, AGroupIsOpenToTheKeysWhileItsViewIsVisible) {
    Ref<framework::View> view;
    Ref<AccessibleUIGroupRoot> group;
    const auto tie = [&](SceneObject& object) {
        object.AddComponent<AccessibleUIGroupRootViewAdapter>().Initialize(*view, *group);
    };
    Open(kOn, {Layer("Group", depth::kHostScreen, {PaperButton("Extra")}).With<AccessibleUIGroupRoot>().Into(group),
               Layer("Other", depth::kHostScreen, {Stack("View").With<framework::View>().Into(view).Then(tie)})});
    for (const bool visible : {true, false, true}) {
        view->SetVisible(visible);
        stage->RunFrames(2);
        EXPECT_EQ(FocusRing::Stops().size(), visible ? 3u : 2u);
    }
}

}  // namespace
