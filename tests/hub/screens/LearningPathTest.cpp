// The page of the settings that advertises the learning path.

#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/canvas/Picture.h"
#include "engine/graphics/Texture.h"
#include "engine/support/FakeJava.h"
#include "framework/kit/Kit.h"
#include "hub/remote/GameTimeTracker.h"
#include "hub/screens/settings/LearningPath.h"
#include "hub/support/HubBench.h"
#include "hub/support/HubProgram.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace {

using namespace engine;
using namespace framework::kit;
using namespace hub;
using testing::ElementsAre;

TEST(LearningPathTest, ItAppearsAppByAppWheneverItIsShownAndLeadsThereForTheChild) {
    test::HubBench bench;
    test::FakeJava java;
    std::vector<std::string> opened;
    bench.Manager().AppPlatform = {RuntimePlatform::Android, &java,
                                   [&](const std::string& url) { opened.push_back(url); }};
    SceneObject& stage = SceneObject::Create("Stage");
    Ref<LearningPathValuePropositionView> page;
    const Node entry = Entry("Open", "learning_path", "Icons/LearningPath").With<LearningPathButton>();
    Mount(ScreenLayer("Screen", {entry, Embed<LearningPathValuePropositionView>("Page").Hidden().Into(page)}), stage);
    stage.GetComponentInChildren<LearningPathButton>()->learningPathValuePropositionView = page;
    page->SetProfile(std::make_shared<profiles::Profile>("zoe", "Zoe"));
    bench.RunFrames(2);

    const auto shownApps = [&] {
        int count = 0;
        for (const SceneObject* app : stage.FindChild("Screen/Page/Path/Apps")->Children()) {
            count += app->FindChild("Icon")->m_LocalScale.x == 1;
        }
        return count;
    };
    for (int i = 0; i < 2; ++i) {
        bench.Tap("Open");
        bench.RunFor(0.9f);
        EXPECT_EQ(shownApps(), 2);
        EXPECT_TRUE(bench.RunUntil([&] { return shownApps() == 5; }, 3));
        EXPECT_TRUE(bench.RunUntil([&] { return shownApps() == 4; })) << "Now and then an app makes itself noticed";
        bench.Tap("MaybeLater");
        EXPECT_FALSE(bench.Sees("LetsGo"));
    }
    bench.Tap("Open");
    bench.Tap("LetsGo");
    EXPECT_THAT(opened, ElementsAre("com.tovari.path://?referrerApp=com.corvane.duzavur&referrerProfile=zoe"
                                    "&openLearningPath=true"));
}

TEST(LearningPathTest, ItConsistsOfThePublishersAppsAndEndsAtThisOne) {
    test::HubBench bench(R"({"FamilyCatalogue": {
        "appItems": [{"iOSBundleId": "com.corvane.duzavur", "appIcon": "AppIcons/com.corvane.duzavur"},
                     {"iOSBundleId": "org.example.sums", "appIcon": "AppIcons/com.tovari.tikuvo"}],
        "kidsAppItem": {"iOSBundleId": "org.example.path"}}})");
    SceneObject& stage = SceneObject::Create("Stage");
    Mount(ScreenLayer("Screen", {Embed<LearningPathValuePropositionView>("Page")}), stage);
    bench.RunFor(2);
    std::vector<std::string> icons;
    for (const DrawCommand& picture : bench.Drawn().commands) {
        if (picture.texture && picture.texture->Name().starts_with("com.")) icons.push_back(picture.texture->Name());
    }
    EXPECT_THAT(icons, ElementsAre("com.tovari.tikuvo", "com.corvane.duzavur"));
}

TEST(LearningPathTest, TheServersAreAskedAboutItAsSoonAsAChildPlays) {
    test::HubProgram hub{test::HubProgram::Servers::Family};
    hub.Start();
    ASSERT_TRUE(hub.Reaches("OnboardingProfile"));
    const Task<> asking = hub.Manager().Object().GetComponent<GameTimeTracker>()->GetLearningPathInfo();
    hub.RunFor(6);
    EXPECT_FALSE(asking.IsDone());

    hub.Manager().ProfileManager->SetCurrent(hub.Await(hub.Manager().ProfileManager->SynchronizedCreate("Mira", {})));
    // The time of play is the first thing that they know of it.
    Application::FocusChanged()(false);
    hub.RunFor(6);
    EXPECT_TRUE(asking.IsDone());
    EXPECT_EQ(std::ranges::count(hub.Logs(), "Got learning path info", &LogEntry::message), 1);
}

}  // namespace
