#include <gmock/gmock.h>

#include "backend/releases/AppVersionDisplayer.h"
#include "backend/releases/AppVersionInstallers.h"
#include "backend/releases/AppVersionManager.h"
#include "engine/container/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/support/TestBench.h"
#include "engine/support/Thrown.h"
#include "framework/core/BuildEnv.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"
#include "framework/settings/Deployment.h"
#include "standin/StandIn.h"
#include "standin/StudioStandIns.h"

namespace {

using namespace backend;
using namespace engine;
using namespace framework;
using namespace testing;
using standin::Fault;

TEST(Version, ComparesNumberByNumberAndReadsNothingElse) {
    const std::vector<std::string> rising{"0.9", "1.2", "1.2.0", "1.2.0.1", "1.10"};
    for (std::size_t at = 1; at < rising.size(); ++at) {
        EXPECT_LT(Version::Parse(rising[at - 1]), Version::Parse(rising[at]));
        EXPECT_EQ(Version::Parse(rising[at]).ToString(), rising[at]);
    }
    for (const char* bad : {"", "1", "1.", "1.-2", "1.2b", "1.2.3.4.5", "1.99999999999"}) {
        EXPECT_FALSE(Version::TryParse(bad)) << bad;
    }
}

struct Releases : Test {
    Releases() {
        bench.Serve(std::ref(world));
        Deployment::Use(world.Deployment("http://studio.test"));
        store.Save();
    }

    static std::string File(const std::string& version) {
        return R"({"bundle_id":"app","version":")" + version +
               R"(","released_at":"2024-03-05","operating_system":"linux"})";
    }
    void Publish(const std::string& name, const std::string& version) {
        server.Publish("app/linux/" + name + ".json", File(version));
    }

    // Ends the app, if it runs, and starts that version of it on the same file.
    AppVersionManager& Start(const std::string& version, AppReleaseServiceSettings settings = {}) {
        app.reset();
        store.Save();
        store.Load();
        bench.AddResource("BuildEnv.json", R"({"BUILD_BUNDLE_ID": "app", "BUILD_VERSION": ")" + version + "\"}");
        BuildEnv::Refresh();
        app.emplace();
        app->BindBorrowed<IFullDataStorage>(store);
        AppReleaseServiceInstaller{settings}.InstallBindings(*app);
        AppVersionInstaller().InstallBindings(*app);
        app->Initialize();
        return Manager();
    }
    AppVersionManager& Manager() { return app->Resolve<AppVersionManager>(); }
    bool IsOutdated() {
        bench.Await(Manager().RefreshMinimalVersionAsync(), 11);
        return Manager().IsOutdated();
    }

    standin::StandIn world;
    standin::ReleasesStandIn& server = world.Add<standin::ReleasesStandIn>();
    test::TestBench bench;
    JsonUtilitySerializor serializer;
    FileBaseStorageWithId store{serializer, bench.UserFolder() / "app.json", "app"};
    std::optional<Container> app;
};

TEST_F(Releases, TheServiceReadsFilesAndListsAndKnowsAMissingOne) {
    AppReleaseService service;
    server.Publish("app.json", "[" + File("1.0") + "," + File("1.1") + "]");
    const auto list = bench.Await(service.GetReleases("app"));
    EXPECT_EQ(list.at(1).ToString(), "app: release 1.1 for linux (03/05/2024)");
    EXPECT_EQ(
        JsonArrayUtility::FromJsonArray<AppReleaseInfo>(JsonArrayUtility::ToJsonArray(list, true)).at(0).releasedAt,
        list.at(0).releasedAt);

    const auto ask = [&] {
        bench.Await(AppReleaseServiceExtensions::GetRelease(service, "app", RuntimePlatform::Android, "latest"));
    };
    EXPECT_EQ(test::Thrown<NoReleaseException>(ask).platform, "android");
    EXPECT_EQ(bench.Requests().back().url, "http://studio.test/releases/app/android/latest.json");
    world.Spoil({.status = 500});
    EXPECT_THROW(ask(), WebError);
}

TEST_F(Releases, TheMinimalVersionIsFetchedOnceForEachInstalledVersion) {
    Publish("minimal", "1.5.0");
    EXPECT_FALSE(Start("1.4.0").NewVersionStartup);
    EXPECT_TRUE(IsOutdated());

    EXPECT_TRUE(Start("1.5.0").NewVersionStartup);
    EXPECT_FALSE(IsOutdated());
    Start("1.5.0");
    EXPECT_FALSE(IsOutdated());
    EXPECT_THAT(bench.Requests(), SizeIs(2));
    EXPECT_EQ(Start("1.4.0").CurrentVersion().Get().ToString(), "1.5.0");
}

TEST_F(Releases, AMinimumThatWasAMistakeLocksNobodyOutForGood) {
    Publish("minimal", "15.0");
    Start("1.5.0");
    EXPECT_TRUE(IsOutdated());
    Start("1.5.0");
    EXPECT_TRUE(IsOutdated());
    Publish("minimal", "1.5.0");
    Start("1.5.0");
    EXPECT_FALSE(IsOutdated());
}

TEST_F(Releases, ARefreshTellsOfANewReleaseOnceAndHasAChangedMinimumAskedForAgain) {
    Publish("latest", "1.6.0");
    Publish("minimal", "1.0.0");
    std::vector<std::string> news;
    Start("1.5.0").onNewRelease.Add(bench, [&](const Version& version) { news.push_back(version.ToString()); });
    EXPECT_FALSE(IsOutdated());
    bench.Await(Manager().RefreshAsync());
    EXPECT_FALSE(Manager().GetState().shouldSynchronizeMinimalVersionOnStartup);
    Publish("minimal", "1.6.0");
    bench.Await(Manager().RefreshAsync());
    EXPECT_THAT(news, ElementsAre("1.6.0"));
    EXPECT_TRUE(Start("1.5.0").AvailableUpdate());
    EXPECT_TRUE(Manager().IsOutdated());
    EXPECT_TRUE(Manager().GetState().shouldSynchronizeMinimalVersionOnStartup);
}

TEST_F(Releases, NoFaultOfTheServerHoldsUpTheLoginAndTheNextCheckAsksAgain) {
    Publish("minimal", "2.0.0");
    Start("1.5.0");
    for (const Fault& fault : std::vector<Fault>{{.status = 404},
                                                 {.kind = Fault::Kind::Gone},
                                                 {.kind = Fault::Kind::Stall},
                                                 {.status = 200, .body = "<html>"},
                                                 {.status = 200, .body = File("two")},
                                                 {.status = 200, .body = R"({"version": "2.0.0"})"},
                                                 {.status = 500}}) {
        world.Spoil(fault);
        EXPECT_FALSE(IsOutdated());
    }
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(StartsWith("AppVersionManager exception. engine::WebError: ")));
    EXPECT_TRUE(IsOutdated());
}

TEST_F(Releases, ADeploymentsSlipInTheAddressHoldsUpNobodyAndIsNamed) {
    for (const char* address : {"", "www.school.example/releases"}) {
        framework::Deployment::Use(fmt::format(R"({{"AppReleaseService": {{"endPoint": "{}"}}}})", address));
        Start("1.5.0");
        EXPECT_FALSE(IsOutdated());
        EXPECT_THAT(bench.Logs().back().message, StartsWith("AppReleaseService.endPoint is no address")) << address;
    }
}

TEST_F(Releases, ABadStoredVersionBecomesTheRunningOne) {
    const auto stored = std::make_shared<AppVersionManager::State>();
    stored->currentVersion = "one";
    stored->latestVersion = "3.0";
    store.Set("AppVersion", stored);
    const AppVersionManager::State state = Start("1.5.0").GetState();
    EXPECT_THAT(std::tie(state.currentVersion, state.latestVersion, state.minimalVersion),
                FieldsAre("1.5.0", "3.0", "1.5.0"));
}

TEST_F(Releases, TheStubAnswersItsLastVersionOrTheRunningOne) {
    Start("1.1.0", {.stub = true});
    EXPECT_FALSE(IsOutdated());
    Start("1.1.1", {.stub = true, .stubVersions = {"1.0.0", "1.2.0"}});
    EXPECT_TRUE(IsOutdated());
    EXPECT_THAT(bench.Await(app->Resolve<IAppReleaseService>().GetReleases("app")), SizeIs(2));
    EXPECT_THAT(bench.Requests(), IsEmpty());
}

TEST_F(Releases, ALabelShowsTheRunningVersion) {
    SceneObject& object = SceneObject::Create("Version");
    Label& label = object.AddComponent<Label>();
    object.AddComponent<AppVersionDisplayer>().text = &label;
    bench.RunFrames();
    EXPECT_EQ(label.Text(), BuildEnv::GetFullVersionNumber());
}

}  // namespace
