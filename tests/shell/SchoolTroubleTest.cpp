// A student's day at school with a server that fails, each time at another request. A child who goes on tapping what
// there is to tap must always come into the game and out again, and keep every star.

#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/canvas/Probe.h"
#include "engine/core/Json.h"
#include "engine/core/Strings.h"
#include "engine/tasks/Debounced.h"
#include "framework/persistence/IDataStorageManager.h"
#include "framework/settings/Deployment.h"
#include "profiles/model/Profile.h"
#include "shell/support/MenuApp.h"
#include "standin/AccountStandIn.h"
#include "standin/CloudStandIn.h"
#include "standin/SchoolStandIn.h"
#include "standin/StandIn.h"

namespace test {
namespace {

using namespace engine;
using namespace testing;
using standin::Fault;

constexpr BenchSettings kFewFrames{.framesPerSecond = 10};

// A machine in the school, the servers behind it, and a student with a browser.
struct SchoolDay {
    SchoolDay() {
        servers.Add<standin::AccountStandIn>();
        servers.Add<standin::CloudStandIn>();
        servers.Add<standin::SchoolStandIn>();
        servers.Add<standin::OnlineSchool>();
        app.Serve([this](const WebRequest& request) {
            if (++requests == badRequest) servers.Spoil(fault);
            return servers(request);
        });
        Start();
    }

    void Start() {
        Json deployment = ParseJson(servers.Deployment("http://school.test"));
        deployment["AppContextScriptableInstaller"]["serviceLayer"] = "school";
        // So the login comes back as a link, and needs no port.
        deployment["BackendScriptableInstaller"]["oAuthOverrideSettings"]["desktopRedirectUri"] = "duzavur://login";
        framework::Deployment::Use(deployment.dump());
        Application::UrlOpened().Add(app, [this](const std::string& page) { Browse(page); });
        app.Start("");
    }

    void Browse(const std::string& page) {
        if (!Contains(page, "response_type=code")) return;
        const WebResponse answer = servers({.url = page + "&user=" + person});
        After(app, 0.5f, [link = answer.headers.Find("Location").value()] { Application::LinkOpened()(link); });
    }

    // Of those that can be seen, the first.
    void TapOneOf(const std::vector<const char*>& ways) {
        // A question that has been answered is still fading while the next one comes.
        if (const auto answers = Probe::FindAll("ChoiceDialog/Ok"); !answers.empty()) {
            if (answers.size() == 1 && app.TextOf("ChoiceDialog/Ok") != "Cancel") app.Tap("ChoiceDialog/Ok");
            return;
        }
        if (IsBusy()) return;
        if (app.Sees("JoinClass/Validate")) app.Type("WREN4");
        for (const char* way : ways) {
            if (app.Sees(way)) return app.Tap(way);
        }
    }

    bool IsBusy() const {
        const auto sees = [this](const char* path) { return app.Sees(path); };
        return std::ranges::any_of(std::array{"Busy/Ring", "Wheel", "Spinner", "Transition/Cover"}, sees);
    }

    // Answers false when there is no getting there.
    bool GoOnUntil(const std::string& scene, const std::vector<const char*>& ways, float mostSeconds = 200) {
        for (float left = mostSeconds; left > 0; --left) {
            if (app.SceneName() == scene && !IsBusy()) return true;
            TapOneOf(ways);
            app.RunFor(std::min(left, 1.0f));
        }
        return false;
    }

    bool LogIn(float mostSeconds = 200) {
        return GoOnUntil(
            "Intro",
            {"UserTypeSelection/Student", "JoinClass/Validate", "AvatarSelection/Validate", "WelcomeBack/Avatar"},
            mostSeconds);
    }
    bool LogOut() { return GoOnUntil("ScLoginAccess", {"Logout/Yes", "SmallMenu/Logout", "MenuButton"}); }

    void WinALevel() {
        app.Chapter(0).GetOrCreateLevel("1-01").lockState = levels::LockState::Won;
        app.Resolve<levels::ProgressionManager>().Save();
        app.Resolve<framework::IDataStorageManager>().PersistChanges();
    }

    // Who stands before the browser.
    std::string person = "student-ylva";
    MenuApp app{kFewFrames};
    standin::StandIn servers;
    Fault fault;
    int requests = 0;
    int badRequest = 0;
};

class SchoolTrouble : public TestWithParam<Fault> {};

INSTANTIATE_TEST_SUITE_P(, SchoolTrouble,
                         Values(Fault{.kind = Fault::Kind::Status, .status = 503},
                                Fault{.kind = Fault::Kind::Status, .status = 401}, Fault{.kind = Fault::Kind::Stall},
                                Fault{.kind = Fault::Kind::CutShort}, Fault{.kind = Fault::Kind::Gone},
                                Fault{.kind = Fault::Kind::Gone, .times = 30}));

TEST_P(SchoolTrouble, AStudentComesIntoTheGameWhicheverRequestFails) {
    for (int badRequest = 1;; ++badRequest) {
        SCOPED_TRACE(badRequest);
        SchoolDay day;
        day.fault = GetParam();
        day.badRequest = badRequest;
        EXPECT_TRUE(day.LogIn()) << "It ends in " << day.app.SceneName();
        day.app.TakeErrors();
        if (day.requests < badRequest) break;
    }
}

TEST_P(SchoolTrouble, ATeachersPupilsLoseNoStarWhicheverRequestOfTheLogoutFails) {
    for (int badRequest = 1;; ++badRequest) {
        SCOPED_TRACE(badRequest);
        SchoolDay day;
        day.person = "teacher-odile";
        ASSERT_TRUE(day.GoOnUntil("MainMenu", {"UserTypeSelection/Teacher"}));
        ASSERT_TRUE(day.GoOnUntil("ProfileManagement", {"MainMenu/Profiles"}));
        for (const char* step : {"Actions/Import", "student-mira", "student-tomas", "Foot/Import"}) {
            day.app.Tap(step);
            day.app.RunFor(3);
        }
        ASSERT_TRUE(day.GoOnUntil("MainMenu", {"Head/Back"}));
        ASSERT_TRUE(day.GoOnUntil("Intro", {"MainMenu/Launch"}));
        day.person = day.app.Resolve<profiles::IProfile>().Id();
        day.WinALevel();
        ASSERT_TRUE(day.GoOnUntil("MainMenu", {"Tiles/ChangeProfile", "MenuButton"}));

        day.fault = GetParam();
        day.badRequest = day.requests + badRequest;
        EXPECT_TRUE(day.GoOnUntil("ScLoginAccess", {"Logout/Yes", "Tiles/Logout", "UserBadge"}))
            << "It ends in " << day.app.SceneName();
        const bool hasFailed = day.requests >= day.badRequest;
        ASSERT_TRUE(day.LogIn());
        EXPECT_EQ(day.app.Progress().GetCompleteLevelCount(), 1);
        day.app.TakeErrors();
        if (!hasFailed) break;
    }
}

TEST_P(SchoolTrouble, NoStarIsLostWhicheverRequestOfTheLogoutFails) {
    for (int badRequest = 1;; ++badRequest) {
        SCOPED_TRACE(badRequest);
        SchoolDay day;
        ASSERT_TRUE(day.LogIn());
        day.WinALevel();
        day.fault = GetParam();
        day.badRequest = day.requests + badRequest;
        EXPECT_TRUE(day.LogOut()) << "It ends in " << day.app.SceneName();
        const bool hasFailed = day.requests >= day.badRequest;
        ASSERT_TRUE(day.LogIn());
        EXPECT_EQ(day.app.Progress().GetCompleteLevelCount(), 1);
        day.app.TakeErrors();
        if (!hasFailed) break;
    }
}

TEST(SchoolDay, MayEndAtAnyMomentOfTheLoginAndGoOnFromThere) {
    bool hasArrived = false;
    for (float seconds = 0.3f; !hasArrived; seconds += 0.3f) {
        SCOPED_TRACE(seconds);
        SchoolDay day;
        hasArrived = day.LogIn(seconds);
        day.app.Restart();
        day.Start();
        EXPECT_TRUE(day.LogIn()) << "It ends in " << day.app.SceneName();
        // Whoever had logged in, but got no further, begins anew.
        EXPECT_THAT(day.app.TakeErrors(), Each(HasSubstr("The current profile is null")));
    }
}

}  // namespace
}  // namespace test
