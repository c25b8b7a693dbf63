// The family's apps: the reel on which they stand, the drawer that tells more, and the way from one to another.

#include <gmock/gmock.h>

#include <fmt/core.h>

#include "engine/app/Application.h"
#include "engine/core/Random.h"
#include "engine/core/Strings.h"
#include "engine/support/FakeJava.h"
#include "framework/kit/FocusRing.h"
#include "framework/settings/Deployment.h"
#include "hub/screens/dialogs/ParentsGateDialogProviderExtension.h"
#include "hub/screens/launchpad/LaunchpadAnimationEvents.h"
#include "hub/screens/launchpad/LaunchpadViewController.h"
#include "hub/screens/launchpad/TovariFamilyManagerAppSwitchExtension.h"
#include "hub/screens/widgets/QAGUI.h"
#include "hub/support/Children.h"
#include "hub/support/FamilyBench.h"
#include "hub/tokens/ILoginAccessController.h"

namespace {

using namespace engine;
using namespace hub;
using framework::kit::FocusRing;
using testing::ElementsAre;
using testing::IsEmpty;

// Tests the reel of the family's apps, the drawer with details, and the links that lead from one
// app to another or to the store. The fixture stands in for the surroundings: Gate answers for the
// parent at once, FakeJava decides which app is installed, and a Deployment gives the hosts of the
// stores. Show puts a launchpad on a stage with apps named by single letters, "*" being ours, and
// finds the reel. Middle, ElementCount and LogoCount then read its state, mostly after the clock
// has run long enough for the reel to rest.
constexpr char kOurs[] = "com.corvane.duzavur";

// A child has passed the gate, or has been sent away.
struct Gate : IUserDialogProvider<ParentsGateDialogResult> {
    Stream<ParentsGateDialogResult> Request(UserDialogParameters) override {
        ++requests;
        // Just delivers the answer and ends, so no dialog appears and the caller goes on without
        // waiting.
        return Stream<ParentsGateDialogResult>::Just(answer);
    }

    ParentsGateDialogResult answer = ParentsGateDialogResult::AgeVerified;
    int requests = 0;
};

class LaunchpadTest : public testing::Test {
protected:
    LaunchpadTest() {
        framework::Deployment::Use(
            R"({"FamilyCatalogue": {"googlePlayHost": "play.test", "appStoreHost": "apps.test"}})");
        // The empty owner makes a pointer that does not delete: family belongs to the fixture, not
        // to the manager.
        bench.Manager().ProfileManager = {std::shared_ptr<void>(), &family.list};
        bench.Manager().UserDialogManager->AddProvider(gate);
        // An app counts as missing when the call throws. The test for an empty name comes first,
        // because an empty string is contained in any text and would make each app look installed.
        java.answers["getPackageInfo"] = [this]() -> JavaValue {
            if (installed.empty() || !Contains(java.calls.back(), installed)) throw JavaError();
            return java.Class("package");
        };
        bench.Manager().AppPlatform.java = &java;
    }

    // Apps "a", "b" … in that order, beside ours.
    static LaunchpadAppReel::Apps Apps(const std::string& names) {
        LaunchpadAppReel::Apps apps;
        for (const char name : names) {
            LaunchpadAppItem item;
            // A letter serves as both identifiers, so "*b" is our app followed by one called "b".
            item.iOSBundleId = item.androidPackageName = name == '*' ? kOurs : std::string(1, name);
            item.island = "Hub/Islands/Plimbu";
            item.logo = "Hub/Logos/Plimbu";
            item.appIcon = "AppIcons/com.tovari.plimbu";
            item.screenshotIds = {"Plimbu1.svg", "Plimbu2.svg", "Plimbu3.svg"};
            apps.push_back(item);
        }
        return apps;
    }

    void Show(const std::string& names, float seconds = 1) {
        SceneObject& stage = SceneObject::Create("Stage");
        auto& controller = stage.AddComponent<LaunchpadViewController>();
        // The apps and the screen are set before Launch, which works with them.
        controller.appItems = Apps(names);
        Ref<LaunchpadView> view;
        Mount(ui::Embed<LaunchpadView>("Launchpad").Into(view), stage);
        controller.screen = view;
        // Kept in a member, so the subscription lasts beyond this function.
        launched = controller.Launch(bench.Manager(), {}).Subscribe({});
        bench.RunFor(seconds);
        reel = SceneObject::Find("AppReel")->GetComponent<LaunchpadAppReel>();
    }

    std::string Middle() const {
        const std::string& id = reel->GetClosestApp().iOSBundleId;
        return id == kOurs ? "*" : id;
    }
    int ElementCount() const {
        return static_cast<int>(reel->Object().GetComponentsInChildren<LaunchpadAppElement>().size());
    }
    // How many logos are in the sky.
    int LogoCount() const {
        const auto elements = reel->Object().GetComponentsInChildren<LaunchpadAppElement>();
        // Counts just the elements that are fully opaque. A logo that is still fading is not
        // counted, so let the reel rest first.
        return static_cast<int>(std::ranges::count(elements, 1.0f, &LaunchpadAppElement::alpha));
    }

    test::FamilyBench bench;
    test::Children family{{"Zoe"}};
    test::FakeJava java;
    // The other app that is on the device.
    std::string installed;
    Gate gate;
    Subscription launched;
    Ref<LaunchpadAppReel> reel;
};

// --- The reel

TEST_F(LaunchpadTest, ATapInItsFirstFrameMeansTheAppInTheMiddle) {
    Show("ab", 0);
    // Stops at the first frame in which the reel has elements.
    ASSERT_TRUE(bench.RunUntil([this] { return ElementCount() > 0; }));
    SceneObject* const download = SceneObject::Find("Buttons/Download");
    ASSERT_TRUE(download);
    // Called directly, so that no further frame passes before the click.
    download->GetComponent<Button>()->onClick();
    // Neither app is installed or ours, so a click that found its app asks the gate for a parent.
    EXPECT_EQ(gate.requests, 1);
}

TEST_F(LaunchpadTest, TheReelIsEndlessInBothDirectionsWithAnyNumberOfApps) {
    // The right side lists what is in the middle after each step to the right. The reel starts at
    // our app, or at the first when ours is missing: "ab*de" goes from * over d and e round to a,
    // b and * again.
    for (const auto& [names, toTheRight] :
         {std::pair{"*", "* * * *"}, {"*b", "* b * b"}, {"ab*de", "* d e a b * d"}, {"abcde", "a b c d e a"}}) {
        Show(names);
        std::vector<std::string> seen{Middle()};
        const std::vector<std::string> expected = Split(toTheRight, ' ');
        while (seen.size() < expected.size()) {
            bench.PressKey(Key::Right);
            // A step needs this time to finish before Middle is read.
            bench.RunFor(0.7f);
            seen.push_back(Middle());
        }
        EXPECT_EQ(seen, expected);
        // Walks the same way back, from the last entry to the first.
        for (std::size_t i = expected.size() - 1; i > 0; --i) {
            bench.PressKey(Key::Left);
            bench.RunFor(0.7f);
            EXPECT_EQ(Middle(), expected[i - 1]);
        }
        // The app in the middle and one on either side. With a single app all three show the same
        // one.
        EXPECT_EQ(ElementCount(), 3);
        EXPECT_EQ(LogoCount(), 1);
        // The next round creates a new "Stage" and looks objects up by name, so the old one has to
        // be gone.
        SceneObject::Find("Stage")->Destroy();
        bench.RunFrames();
    }
}

TEST_F(LaunchpadTest, TheNeighboursStandOneAppAway) {
    Show("*b");
    const float width = reel->SideIslandPos(0, false);
    EXPECT_GT(width, 0);
    EXPECT_EQ(reel->SideIslandPos(0, true), -width);
    EXPECT_EQ(reel->SideIslandPos(2, true), width);
    // Half of the time covers three quarters of the way: 1 + (3 - 1) * (1 - 0.5 * 0.5) = 2.5.
    EXPECT_EQ(LaunchpadAppReel::OutQuad(1, 3, 0.5f), 2.5f);
}

TEST_F(LaunchpadTest, AReleasedDragComesToRestAtTheAppThatItMeant) {
    struct Row {
        float width;
        float seconds;
        const char* middle;
    };
    Show("*bcde");
    const float spacing = 580;
    // Widths are parts of the spacing. A slow drag of 0.4, or 232, falls back, while 0.6, or 348,
    // moves on by one app. Within 0.1 seconds even 0.05, or 29, is enough. Dragging to the right
    // brings the app on the left, here "e", as the reel is endless.
    const Row rows[] = {{0.4f, 0.5f, "*"},  {0.6f, 0.5f, "e"},   {-0.4f, 0.5f, "*"}, {-0.6f, 0.5f, "b"},
                        {0.05f, 0.1f, "e"}, {-0.05f, 0.1f, "b"}, {0, 0.5f, "*"}};
    for (const Row& row : rows) {
        const Vector2 from{512, 300};
        bench.Drag(from, from + Vector2{row.width * spacing, 0}, row.seconds);
        bench.RunFor(0.7f);
        EXPECT_EQ(Middle(), row.middle) << row.width;
        EXPECT_EQ(LogoCount(), 1);
        // Returns to our app for the next row. From "e", the last app, a step to the right leads
        // round to it.
        while (Middle() != "*") {
            Middle() == "b" ? reel->Left() : reel->Right();
            bench.RunFor(0.7f);
        }
    }
}

// Any sequence of gestures and sizes leaves one app in the middle, and the reel alive.
TEST_F(LaunchpadTest, NoGestureBreaksTheReel) {
    // A fixed seed repeats the same gestures in each run, so a failure can be reproduced.
    Random::Seed(7);
    Show("*bcde");
    const auto place = [] { return Vector2{Random::Range(5.0f, 370.0f), Random::Range(150.0f, 330.0f)}; };
    for (int i = 0; i < 300; ++i) {
        switch (Random::Range(0, 5)) {
        case 0: bench.PressKey(Random::Value() < 0.5f ? Key::Left : Key::Right); break;
        case 1: bench.RunFor(Random::Range(0.0f, 0.5f)); break;
        case 2: bench.Resize(Random::Range(380, 1500), Random::Range(600, 900)); break;
        // Drags may last no time at all and follow each other without a rest, so many begin while
        // the reel is still moving.
        default: bench.Drag(place(), place(), Random::Range(0.0f, 0.4f));
        }
        // Three elements at rest, and at most one more during a step.
        ASSERT_LE(ElementCount(), 4);
    }
    bench.Resize(1024, 768);
    bench.RunFor(1);
    EXPECT_EQ(LogoCount(), 1);
    const std::string middle = Middle();
    // One logo could also be a reel that has stuck, so a last key press has to move it.
    bench.PressKey(Key::Right);
    bench.RunFor(1);
    EXPECT_NE(Middle(), middle);
}

TEST_F(LaunchpadTest, TheArrowsMoveTheReelAndNoFocus) {
    // Loads the whole scene instead of using Show, because the focus ring is needed too.
    Scenes::Load("TovariFamilyLaunchpad");
    bench.RunFor(1);
    const auto& ring = *Scenes::FindComponent<FocusRing>();
    bench.PressKey(Key::Right);
    bench.RunFor(1);
    EXPECT_EQ(Scenes::FindComponent<LaunchpadAppReel>()->GetClosestApp().iOSBundleId, "com.tovari.plimbu");
    // Right has gone to the reel and given the focus to nothing. Down is the key that brings it to
    // a button.
    EXPECT_EQ(ring.Target(), nullptr);
    bench.PressKey(Key::Down);
    EXPECT_EQ(ring.Target()->Object().Name(), "Download");
}

TEST_F(LaunchpadTest, AnAppThatWasInstalledMeanwhileCanBePlayed) {
    Show("*b");
    EXPECT_TRUE(bench.Sees("Buttons/Play"));
    reel->Right();
    bench.RunFor(1);
    EXPECT_TRUE(bench.Sees("Buttons/Download"));
    EXPECT_FALSE(bench.Sees("Buttons/Play"));
    // The quotes match the name as an argument in the recorded call. A bare b could also be found
    // elsewhere in the text.
    installed = "\"b\"";
    // Returning to the program is what makes the launchpad look again for installed apps.
    Application::FocusChanged()(true);
    bench.RunFrames(2);
    EXPECT_TRUE(bench.Sees("Buttons/Play"));
}

TEST_F(LaunchpadTest, AClipCanTurnACardOverAndNameIt) {
    SceneObject& stage = SceneObject::Create("Stage");
    Mount(ui::Stack("Card", {ui::Icon("Front"), ui::Icon("Back"), ui::Text("Name", {})}), stage);
    auto& helpers = stage.AddComponent<LaunchpadAnimationHelpers>();
    helpers.assetChild = stage.FindChild("Card/Front");
    helpers.assetImage = stage.FindChild("Card/Back")->GetComponent<Picture>();
    // Moves the front to index 1, behind the back, so "Back" becomes the first child.
    helpers.ChangeSiblingIndex(1);
    helpers.SetImageScale(0.5f);
    EXPECT_EQ(stage.FindChild("Card")->Children().front()->Name(), "Back");
    // The scale applies to the width alone, as in a card that turns over.
    EXPECT_EQ(stage.FindChild("Card/Back")->m_LocalScale, (Vector3{0.5f, 1, 1}));
    auto& events = stage.AddComponent<LaunchpadAnimationEvents>();
    // Without a label to write to, the call must pass without harm.
    events.SetText("nowhere");
    events.uiText = stage.FindChild("Card/Name")->GetComponent<Label>();
    events.SetText("Ace");
    EXPECT_EQ(events.uiText->Text(), "Ace");
}

// --- The drawer

TEST_F(LaunchpadTest, TheDrawerKeepsTheHomeStillUntilItIsClosed) {
    Show("*b");
    // Opens the drawer and tries to move the reel behind it. An ASSERT that fails in here leaves
    // the lambda, not the test.
    const auto openAndTry = [this] {
        bench.Tap("LearnMore");
        bench.RunFor(0.5f);
        ASSERT_TRUE(bench.Sees("LearnMore/Title"));
        EXPECT_EQ(bench.TextOf("LearnMore/Title"), "Duzavur");
        EXPECT_FALSE(bench.Sees("LearnMore/Quote"));
        // Neither the key nor the drag may reach the reel while the drawer is open.
        bench.PressKey(Key::Right);
        bench.Drag({500, 100}, {100, 100});
        bench.RunFor(0.5f);
        EXPECT_EQ(Middle(), "*");
    };
    openAndTry();
    bench.Tap("LearnMore/Close");
    bench.RunFor(0.5f);
    EXPECT_FALSE(bench.Sees("LearnMore/Title"));

    // Opened a second time, as the drawer has two ways to close and both are tried.
    openAndTry();
    // Pulled down, it closes by itself.
    bench.Drag({500, 320}, {500, 600});
    bench.RunFor(1);
    EXPECT_FALSE(bench.Sees("LearnMore/Title"));
    bench.PressKey(Key::Right);
    bench.RunFor(1);
    // With the drawer closed the same key moves the reel again.
    EXPECT_EQ(Middle(), "b");
}

TEST_F(LaunchpadTest, ScreenshotsComeWhenTheDrawerIsOpenAndAMissingOneLeavesNoGap) {
    // Gives the width of each screenshot from left to right, and 0 for one that is hidden.
    const auto widths = [] {
        std::vector<int> widths;
        for (auto* picture : SceneObject::Find("Screenshots")->GetComponentsInChildren<LaunchpadScreenshot>()) {
            const bool isShown = picture->Object().IsActiveSelf();
            widths.push_back(isShown ? RoundToInt(CanvasRect::Of(picture->Object()).Width()) : 0);
        }
        return widths;
    };
    Show("*b");
    // Makes the request for the middle one of the three pictures fail.
    bench.servers.Spoil({.where = "Plimbu2"});
    bench.Tap("LearnMore");
    // The tap alone loads nothing. The requests wait until the drawer has opened.
    EXPECT_THAT(bench.Requests(), IsEmpty());
    bench.RunFor(0.5f);
    // The failed picture is hidden instead of leaving an empty frame, and it accounts for the one
    // error below.
    EXPECT_THAT(widths(), ElementsAre(288, 0, 288));
    EXPECT_THAT(bench.TakeErrors(), testing::SizeIs(1));
    bench.Tap("LearnMore/Close");
    bench.RunFor(0.5f);
    EXPECT_FALSE(bench.Sees("LearnMore/Title"));

    // Those that are still on their way go without a word.
    bench.servers.Spoil({.kind = standin::Fault::Kind::Stall, .times = 0});
    bench.Tap("LearnMore");
    bench.RunFor(0.5f);
    // The requests hang, so no picture has arrived and none is shown.
    EXPECT_THAT(widths(), ElementsAre(0, 0, 0));
    bench.Tap("LearnMore/Close");
    // Closes while the requests still hang and waits well past that. No errors are taken here,
    // since leaving early should not log any.
    bench.RunFor(12);

    bench.servers.ClearFaults();
    bench.Tap("LearnMore");
    bench.RunFor(0.5f);
    // Taken while the pictures exist, because after closing there is no "Screenshot" left by which
    // to find the row.
    const SceneObject& row = *SceneObject::Find("Screenshot")->Parent();
    EXPECT_THAT(row.Children(), testing::SizeIs(3));
    bench.Drag({500, 320}, {500, 600});
    bench.RunFor(1);
    EXPECT_THAT(row.Children(), IsEmpty());
    // An unknown key gives an empty text, not the key itself.
    EXPECT_EQ(LaunchpadLearnMore::Localize("no such age", {"7–12"}), "");
}

// --- From app to app

TEST_F(LaunchpadTest, ALinkToAnotherAppSaysWhoIsComing) {
    struct Row {
        std::string deepLink;
        std::string path;
        FormFields extra;
        std::string link;
    };
    const std::string us = fmt::format("referrerApp={}", kOurs);
    const Row rows[] = {
        {"", "", {}, "b://?" + us + "&referrerProfile=zoe"},
        {"quack://", "home", {}, "quack://home/?" + us + "&referrerProfile=zoe"},
        {"quack://", " ", {}, "quack://?" + us + "&referrerProfile=zoe"},
        {"quack://pond", "home", {}, "quack://pond?" + us + "&referrerProfile=zoe"},
        {"", "", {{"referrerProfile", ""}, {"x", "1"}}, "b://?referrerProfile=&x=1&" + us},
    };
    std::vector<std::string> opened;
    AppPlatform& device = bench.Manager().AppPlatform;
    device.platform = RuntimePlatform::Android;
    device.openUrl = [&](const std::string& url) { opened.push_back(url); };
    // The current child supplies referrerProfile, so Zoe has to be set before the links are built.
    family.list.SetCurrent(family.list.Profiles().front());
    installed = "\"b\"";
    for (const Row& row : rows) {
        AppItem item = Apps("b").front();
        item.deepLink = row.deepLink;
        item.path = row.path;
        // The callback would start our own game, which must not happen for another app.
        TovariFamilyManagerAppSwitchExtension::OpenApp(
            bench.Manager(), item, [] { FAIL(); }, row.extra);
        EXPECT_EQ(opened.back(), row.link);
    }
    QAGUI::SetActive(true);
    TovariFamilyManagerAppSwitchExtension::TaskSwitchToApp(bench.Manager(), "b://", "");
    EXPECT_TRUE(opened.back().ends_with("&QA=true"));
    // An installed app is opened without asking for a parent.
    EXPECT_EQ(gate.requests, 0);

    // Elsewhere there is no such link.
    device.platform = RuntimePlatform::LinuxPlayer;
    TovariFamilyManagerAppSwitchExtension::TaskSwitchToApp(bench.Manager(), "b://", "");
    // Five rows and the link with QA make 6. The call on Linux opened nothing and left a message
    // in the log instead.
    EXPECT_EQ(opened.size(), std::size(rows) + 1);
    EXPECT_EQ(bench.Logs().back().message, "Not available on this platform LinuxPlayer");
}

TEST_F(LaunchpadTest, OnlyAParentIsLedToTheStoreOfAMissingApp) {
    int started = 0;
    const auto open = [&](const char* name) {
        TovariFamilyManagerAppSwitchExtension::OpenApp(bench.Manager(), Apps(name).front(), [&] { ++started; });
    };
    // Our own app needs neither the gate nor a link: the callback starts it.
    open("*");
    EXPECT_EQ(started, 1);
    // A parent who closes the gate without an age gets no page, and one who is verified gets the
    // store's page.
    gate.answer = ParentsGateDialogResult::CloseWithoutVerifyingAge;
    open("b");
    EXPECT_THAT(bench.pages, IsEmpty());
    gate.answer = ParentsGateDialogResult::AgeVerified;
    open("b");
    EXPECT_THAT(bench.pages, ElementsAre("https://play.test/store/apps/details?id=b"));
    // Still the one start from our own app. Leading to a store never calls back.
    EXPECT_EQ(started, 1);

    std::string opened;
    // Replaces the whole platform with an iPhone that has no Java and notes the address it is told
    // to open.
    bench.Manager().AppPlatform = {RuntimePlatform::IPhonePlayer, nullptr,
                                   [&](const std::string& url) { opened = url; }};
    AppItem item = Apps("b").front();
    item.iOSAppId = "4711";
    TovariFamilyManagerAppSwitchExtension::OpenStorePage(bench.Manager(), item);
    // This store goes by iOSAppId, where the other link used the package name.
    EXPECT_EQ(opened, "itms-apps://apps.test/app/id4711");
}

TEST_F(LaunchpadTest, OnThePlanetATapBringsAnAppToTheMiddleAndTheNextOpensIt) {
    Scenes::Load("TovariFamilyAppsHub");
    bench.RunFor(0.5f);
    bench.Tap(Vector2{1000, 400});
    bench.RunFor(1);
    // The first tap, off to the side, merely moves that app to the middle and asks nobody.
    EXPECT_EQ(gate.requests, 0);
    // The second tap hits the middle, where the app now stands. It is not installed, so the way
    // leads through the gate to the store.
    bench.Tap(Vector2{512, 400});
    EXPECT_EQ(gate.requests, 1);
    EXPECT_THAT(bench.pages, ElementsAre("https://play.test/store/apps/details?id=com.tovari.plimbu"));
}

}  // namespace
