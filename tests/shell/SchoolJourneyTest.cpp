// The school's world, in the real program: a finger on the screens, a browser, and a server that stands for the
// school's.

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <chrono>
#include <optional>
#include <thread>

#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/files/Files.h"
#include "engine/support/LoopbackClient.h"
#include "engine/support/TestBench.h"
#include "shell/support/GameProcess.h"
#include "standin/AccountStandIn.h"
#include "standin/CloudStandIn.h"
#include "standin/SchoolStandIn.h"
#include "standin/Server.h"
#include "standin/StandIn.h"

namespace test {
namespace {

using namespace engine;
using namespace testing;

constexpr const char* kIntoTheGame = "reach Intro 20; wait 1;";
constexpr const char* kWinAChapter =
    "tap Play; reach MathPlay 60; reach ScVictory 1800; wait 1; hit BtnSuivant; reach ScMenuChap; wait 1;";
// The creature of the first chapter, as it looks when all its levels are won.
constexpr const char* kSeeTheWins = "spot SkelksQuarter/L1_08;";
constexpr const char* kEnterTheTeacherCode = "wait 0.5; tap Keys/4; tap Keys/1; tap Keys/8; tap Keys/6;";

class SchoolJourney : public Test {
protected:
    explicit SchoolJourney(int tokenSeconds = 3600)
        : world({.now = std::chrono::system_clock::now, .tokenSeconds = tokenSeconds}) {
        world.Add<standin::AccountStandIn>();
        world.Add<standin::CloudStandIn>();
        world.Add<standin::SchoolStandIn>();
        world.Add<standin::OnlineSchool>();
        server.emplace(std::ref(world));
        Json deployment = ParseJson(world.Deployment(server->Origin()));
        deployment["BackendScriptableInstaller"]["oAuthOverrideSettings"]["desktopRedirectUri"] =
            fmt::format("http://127.0.0.1:{}", LoopbackClient::FreePort());
        Files::WriteSafely(bench.UserFolder() / "deployment.json", deployment.dump());
    }

    // One start of the program on that device, with somebody before it who logs in as that person.
    void Run(const std::string& device, const std::string& person, const std::string& script) {
        const std::filesystem::path folder = bench.UserFolder() / device;
        std::filesystem::create_directories(folder);
        const std::string browser = (Resources::Root().parent_path() / "tools/standin/browser").string();
        GameProcess game(folder,
                         {"--headless", "--host", "school", server ? "--online" : "--offline", "--autoplay", "--fps",
                          "15", "--deployment", bench.UserFolder() / "deployment.json", "--finger", script},
                         GameProcess::Desktop::Dummy, {fmt::format("BROWSER={} {}", browser, person)});
        EXPECT_EQ(game.AwaitExitCode(), 0);
        // The log may say that there is no server.
        EXPECT_THAT(game.Output(), server ? Matcher<std::string>(IsEmpty())
                                          : AnyOf(IsEmpty(), HasSubstr("Couldn't connect to server")));
    }

    TestBench bench;
    standin::StandIn world;
    std::optional<standin::Server> server;
};

// Each token has run out by the next start.
struct ForgetfulSchoolJourney : SchoolJourney {
    ForgetfulSchoolJourney() : SchoolJourney(1) {}
};

TEST_F(ForgetfulSchoolJourney, AStudentsStarsAreOnEveryDeviceAndStayWithoutANetwork) {
    const std::string logOut =
        "tap MenuButton; wait 0.5; tap SmallMenu/Logout; wait 0.5; tap Logout/Yes; reach ScLoginAccess 30; see "
        "Student;";
    Run("home", "student-ylva",
        fmt::format("tap Student; see JoinClass; wait 0.5; type WREN4; tap Validate; see AvatarSelection; wait 0.5;"
                    "tap Next; wait 0.5; tap Validate; {} {} {}",
                    kIntoTheGame, kWinAChapter, logOut));
    Run("school", "student-ylva", fmt::format("tap Student; {} {}", kIntoTheGame, kSeeTheWins));

    const std::string comeBack = fmt::format("see WelcomeBack; wait 0.5; tap Avatar; {} {}", kIntoTheGame, kSeeTheWins);
    Run("school", "student-ylva", comeBack);
    server.reset();
    Run("school", "student-ylva", comeBack);
}

TEST_F(SchoolJourney, ATeacherImportsStudentsAndLetsOnePlay) {
    Run("classroom", "teacher-kasimir",
        fmt::format(
            "tap Teacher; reach MainMenu 20; wait 0.5; tap TeacherMode; wait 0.5; tap Profiles; {}"
            "reach ProfileManagement 10; wait 0.5; tap Actions/Import; see class-herons-17; wait 0.5;"
            "tap class-herons-17; tap Finches; wait 0.5; tap class-finches-1; tap class-finches-19;"
            "tap Foot/Import; wait 3;"
            "tap class-finches-19/edit; wait 0.5; tap Editor/Name; type -Li; tap Editor/Validate; wait 2;"
            "tap class-finches-1/delete; wait 0.5; tap ChoiceDialog/Ok; wait 2;"
            "tap Back; reach MainMenu; wait 0.5; tap Next; wait 0.5; tap Launch; {} {}"
            "tap MenuButton; wait 0.5; tap ChangeProfile; reach MainMenu 20; wait 0.5;"
            "tap UserBadge; wait 0.5; tap Logout; {} wait 0.5; tap Logout/Yes; reach ScLoginAccess 30; see Teacher;",
            kEnterTheTeacherCode, kIntoTheGame, kWinAChapter, kEnterTheTeacherCode));
}

}  // namespace
}  // namespace test
