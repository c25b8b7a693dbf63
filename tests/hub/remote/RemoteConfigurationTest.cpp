// What the maker changes from afar, and what the hub tells of its users.

#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/canvas/Canvas.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/scene/SceneObject.h"
#include "hub/remote/ABTestManager.h"
#include "hub/remote/AnalyticsIdentity.h"
#include "hub/remote/GameTimeTracker.h"
#include "hub/remote/TovariEventManager.h"
#include "hub/screens/gameprofiles/GameProfileAnalyticsHandler.h"
#include "hub/screens/gameprofiles/GameProfileManagementViewController.h"
#include "hub/support/FamilyDevice.h"

namespace {

using namespace engine;
using namespace hub;
using standin::Fault;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

constexpr char kServer[] = "/configuration";

class RemoteConfigurationTest : public testing::Test {
protected:
    // As after a start of the program.
    SplitToolService& Start() { return service.emplace(storage, *bench.analytics); }

    // "Conversion failed", or what it holds.
    template <class M>
    std::string Get(const std::string& key) {
        return bench.Await(service->Get<M>(key, false))
            .Match([](const M& value) { return ToJsonText(value); },
                   [](const std::exception_ptr& error) { return std::string(ErrorAs<Error>(error)->what()); });
    }

    test::FamilyDevice bench;
    framework::DataPersistence storage{"AbTest"};
    std::optional<SplitToolService> service;
};

struct Season {
    std::string name;
    int days = 0;
    ENGINE_FIELDS(name, days)
};

TEST_F(RemoteConfigurationTest, EachValueKeepsItsKind) {
    for (const auto& [name, json] : {std::pair{"text", R"("a")"},
                                     {"number", "3"},
                                     {"real", "2.5"},
                                     {"yes", "true"},
                                     {"none", "null"},
                                     {"season", R"({"name":"snow","days":9})"}}) {
        bench.family.Configure(name, json);
    }
    Start();
    EXPECT_EQ(Get<std::string>("text"), "Conversion failed");
    EXPECT_EQ(service->GetSplitToolString("text"), "Value not found");
    bench.Await(service->FetchData());
    EXPECT_EQ(bench.Requests().back().url,
              "https://family.test/family/configuration?uuid=&primary_usage=social&lang=en&app_store=");
    EXPECT_EQ(Get<std::string>("text"), R"("a")");
    EXPECT_EQ(Get<std::int64_t>("number"), "3");
    EXPECT_THAT(Get<int>("number"), HasSubstr("another kind"));
    EXPECT_EQ(Get<double>("real"), "2.5");
    EXPECT_EQ(Get<bool>("yes"), "true");
    EXPECT_EQ(Get<std::string>("none"), "Conversion failed");
    EXPECT_EQ(Get<Season>("season"), R"({"name":"snow","days":9})");
    EXPECT_THAT(Get<std::string>("more"), HasSubstr("has no more"));
    EXPECT_EQ(service->GetSplitToolString("yes"), "True");
    EXPECT_EQ(service->GetSplitToolString("none"), std::nullopt);
}

TEST_F(RemoteConfigurationTest, TheLastGoodAnswerOutlivesAServerThatFails) {
    bench.family.Configure("experiment_sky", R"("blue")");
    bench.family.Configure("experiment_count", "4");
    bench.family.Configure("Experiment", R"("no")");
    bench.Await(Start().FetchData());
    service->SetCustomValue("more", "ours");
    const Fault faults[] = {{.status = 500, .where = kServer},
                            {.status = 200, .body = "<html>", .where = kServer},
                            {.kind = Fault::Kind::Stall, .where = kServer},
                            {.kind = Fault::Kind::Gone, .where = kServer}};
    for (const Fault& fault : faults) {
        bench.servers.Spoil(fault);
        bench.Await(service->FetchData());
        EXPECT_THAT(bench.TakeErrors(), SizeIs(1));
        EXPECT_EQ(service->GetSplitToolString("experiment_sky"), "blue");
    }
    bench.Await(service->FetchData());
    EXPECT_EQ(service->GetSplitToolString("more"), "ours");

    bench.servers.Spoil({.kind = Fault::Kind::Gone, .where = kServer, .times = 0});
    bench.analytics->events.clear();
    ABTestManager experiments(*bench.analytics, storage, Start());
    bench.Await(experiments.FetchExperiments());
    EXPECT_THAT(bench.analytics->events,
                ElementsAre(HasSubstr("Get SplitTool Failed result=ConnectionError"), "property experiment_sky=blue"));
    EXPECT_EQ(experiments.GetExperimentValue("experiment_sky"), "blue");
    EXPECT_EQ(experiments.GetExperimentValue("experiment_sea"), std::nullopt);
    bench.TakeErrors();
}

// --- Milestones

TEST_F(RemoteConfigurationTest, MilestonesWaitForTheirTurnAndForAServer) {
    bench.LogIn(bench.kNoor);
    bench.Children().AddAndSelect(std::make_shared<profiles::Profile>("m", "Mira"));
    const std::string endpoint = bench.Manager().BackendSettings().tovariEventEndPoint;
    const std::filesystem::path file = Folders::PersistentData() / "queuedTovariEvents.json";
    {
        TovariEventManager events(bench.Manager(), endpoint);
        bench.servers.Spoil({.where = "/events"});
        for (const char* name : {"One", "Two"}) events.TriggerMilestoneEvent(name);
        bench.RunFor(1);
        EXPECT_THAT(bench.family.Milestones(), IsEmpty());
        EXPECT_THAT(events.UnsentEvents(), SizeIs(2));
        EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("HTTP 503")));
    }
    TovariEventManager events(bench.Manager(), endpoint);
    events.TriggerMilestoneEvent("Three");
    ASSERT_TRUE(bench.RunUntil([&] { return events.UnsentEvents().empty(); }));
    EXPECT_THAT(bench.family.Milestones(), ElementsAre("One of Mira", "Two of Mira", "Three of Mira"));
    EXPECT_EQ(Files::Read(file), "[]");

    bench.Await(bench.Login().Logout({}, true, false));
    bench.Restart();
    const std::size_t before = bench.Requests().size();
    TovariEventManager loggedOut(bench.Manager(), endpoint);
    loggedOut.TriggerMilestoneEvent("Four");
    bench.RunFor(1);
    EXPECT_THAT(bench.Requests(), SizeIs(before));
    EXPECT_THAT(loggedOut.UnsentEvents(), SizeIs(1));

    Files::WriteSafely(file, "{");
    EXPECT_THAT(TovariEventManager(bench.Manager(), endpoint).UnsentEvents(), IsEmpty());
    EXPECT_THAT(bench.TakeErrors(), SizeIs(1));
}

// --- Who plays, and for how long

TEST_F(RemoteConfigurationTest, TheAnalyticsFollowsTheFamilyAndItsChild) {
    bench.Manager().Session->Data.GenerateDefaultUserId();
    const AnalyticsProfileIdSetter child(bench.Children(), *bench.analytics);
    const AnalyticsUserIdSetter family(*bench.Manager().Session, *bench.analytics);
    EXPECT_THAT(bench.analytics->events, ElementsAre("property profile_id=not_set"));
    bench.analytics->events.clear();
    bench.LogIn(bench.kNoor);
    bench.Children().AddAndSelect(std::make_shared<profiles::Profile>("m", "Mira"));
    EXPECT_THAT(bench.analytics->events,
                ElementsAre("user parent-noor", HasSubstr("Authenticate"), "property profile_id=m"));
}

TEST_F(RemoteConfigurationTest, TheScreenOfTheChildrenReportsWhoIsCreatedAndChosen) {
    SceneObject& screen = Mount(
        ui::Layer("Screen", depth::kHostScreen,
                  {ui::Embed<GameProfileManagementViewController>("Profiles").With<GameProfileAnalyticsHandler>()}),
        Scenes::Kept());
    bench.RunFrames();
    auto& controller = ui::Node::Get<GameProfileManagementViewController>(screen, "Profiles");
    controller.OnProfileCreated();
    controller.OnProfileLaunched(std::make_shared<profiles::Profile>("m", "Mira"));
    EXPECT_THAT(bench.analytics->events, ElementsAre("Create Profile", "Choose Profile"));
}

TEST_F(RemoteConfigurationTest, TheTimeOfPlayIsToldWheneverTheProgramLosesTheFocus) {
    bench.LogIn(bench.kNoor);
    bench.Manager().Object().AddComponent<GameTimeTracker>();
    bench.RunFrames();
    const profiles::ProfilePtr child = bench.Await(bench.Children().SynchronizedCreate("Mira", {}));
    bench.analytics->events.clear();
    Application::FocusChanged()(true);
    bench.RunFor(12.7f);
    Application::FocusChanged()(false);
    bench.RunFor(1);
    EXPECT_THAT(bench.analytics->events, ElementsAre("Session sessionSeconds=12"));
    EXPECT_EQ(bench.Requests().back().method, "POST");

    bench.Children().SetCurrent(child);
    Application::FocusChanged()(false);
    bench.RunFor(1);
    EXPECT_THAT(bench.Requests().back().body.bytes, HasSubstr(R"("lastPlayDuration":13000)"));
}

}  // namespace
