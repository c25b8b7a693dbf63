// A student's and a teacher's day in the school, in the real program.

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <chrono>
#include <filesystem>

#include "engine/core/Json.h"
#include "engine/support/LoopbackClient.h"
#include "shell/support/Journey.h"
#include "standin/AccountStandIn.h"
#include "standin/CloudStandIn.h"
#include "standin/SchoolStandIn.h"

namespace test {
namespace {

using namespace engine;
using namespace testing;
namespace fs = std::filesystem;

constexpr const char* kIntoTheGame = "reach Intro 20; wait 1;";
constexpr const char* kWinAChapter =
    "tap Play; reach MathPlay 60; reach ScVictory 1800; wait 1; hit BtnSuivant; reach ScMenuChap; wait 1;";
// The creature of the first chapter, as it looks when all its levels are won.
constexpr const char* kSeeTheWins = "spot SkelksQuarter/L1_08;";
constexpr int kTeacherCode = 418627;
constexpr const char* kEnterTheTeacherCode =
    "wait 0.5; tap Keys/4; tap Keys/1; tap Keys/8; tap Keys/6; tap Keys/2; tap Keys/7;";

class SchoolJourney : public Test, protected Journey {
protected:
    explicit SchoolJourney(int tokenSeconds = 3600)
        : Journey("school", {.now = [this] { return Now(); }, .tokenSeconds = tokenSeconds}) {
        world.Add<standin::AccountStandIn>();
        world.Add<standin::CloudStandIn>();
        world.Add<standin::SchoolStandIn>();
        world.Add<standin::OnlineSchool>();
        Serve([](Json& deployment) {
            deployment["BackendScriptableInstaller"]["oAuthOverrideSettings"]["desktopRedirectUri"] =
                fmt::format("http://127.0.0.1:{}", LoopbackClient::FreePort());
            deployment["TeacherAccess"]["codes"] = std::vector{kTeacherCode};
            // As many an administrator copies it from the browser.
            deployment["BackendSettings"]["host"] = deployment["BackendSettings"]["host"].get<std::string>() + "/";
        });
    }

    // In a script, "a lesson later;" lets the logins run out. Only the servers' clock knows, as a script is faster than
    // any other: it counts the pictures that are taken then.
    void Run(const std::string& device, const std::string& person, std::string script) {
        constexpr std::string_view kLater = "a lesson later;";
        for (std::size_t at = 0; (at = script.find(kLater, at)) != script.npos; ++m_Lessons) {
            const fs::path picture = Lessons() / (std::to_string(m_Lessons) + ".png");
            script.replace(at, kLater.size(), fmt::format("wait 2; shot {}; wait 0.5;", picture.string()));
        }
        // The log may say that there is no server.
        EXPECT_THAT(
            Journey::Run(device, person, script),
            server ? Matcher<std::string>(IsEmpty()) : AnyOf(IsEmpty(), HasSubstr("Couldn't connect to server")));
    }

private:
    fs::path Lessons() const {
        const fs::path folder = bench.UserFolder() / "lessons";
        fs::create_directories(folder);
        return folder;
    }
    std::chrono::system_clock::time_point Now() const {
        const auto lessons = std::ranges::distance(fs::directory_iterator(Lessons()), fs::directory_iterator());
        return std::chrono::system_clock::now() + lessons * std::chrono::hours(2);
    }

    int m_Lessons = 0;
};

// Each token has run out by the next start.
struct ForgetfulSchoolJourney : SchoolJourney {
    ForgetfulSchoolJourney() : SchoolJourney(1) {}
};

TEST_F(ForgetfulSchoolJourney, AStudentsStarsAreOnEveryDeviceAndStayWithoutANetwork) {
    Run("home", "student-ylva",
        fmt::format(
            "tap Student; see JoinClass; a lesson later; type WREN4; tap Validate; see AvatarSelection; wait 0.5;"
            "tap Next; wait 0.5; tap Validate; {} a lesson later; {} wait 2;",
            kIntoTheGame, kWinAChapter));
    // They are there before the logout.
    Run("school", "student-ylva", fmt::format("tap Student; {} {}", kIntoTheGame, kSeeTheWins));

    const std::string comeBack = fmt::format("see WelcomeBack; wait 0.5; tap Avatar; {} {}", kIntoTheGame, kSeeTheWins);
    Run("home", "student-ylva",
        comeBack +
            "a lesson later; tap MenuButton; wait 0.5; tap SmallMenu/Logout; wait 0.5; tap Logout/Yes; reach "
            "ScLoginAccess 30; see "
            "Student;");
    Run("school", "student-ylva", comeBack);
    server.reset();
    // Nobody would see the last step.
    Run("school", "student-ylva",
        comeBack +
            "tap MenuButton; wait 0.5; tap SmallMenu/Quit; wait 0.5; tap Quit/Yes; wait 2; see TheProgramRunsOn");
}

TEST_F(SchoolJourney, ATeacherImportsStudentsAndLetsOnePlay) {
    Run("classroom", "teacher-kasimir",
        fmt::format(
            "tap Teacher; reach MainMenu 20; wait 0.5; tap TeacherMode; wait 0.5; tap Profiles; {0}"
            "reach ProfileManagement 10; a lesson later; tap Actions/Import; see class-herons-17; a lesson later;"
            "tap class-herons-17; tap Finches; wait 0.5; tap class-finches-1; tap class-finches-19;"
            "tap Foot/Import; wait 3;"
            "tap class-finches-19/edit; a lesson later; tap Editor/Name; type -Li; tap Editor/Validate; a lesson later;"
            "tap class-finches-1/delete; wait 0.5; tap ChoiceDialog/Ok; wait 2;"
            "tap Back; reach MainMenu; wait 0.5; tap Next; wait 0.5; tap Launch; {1} {2}"
            // The child can't log the teacher out.
            "tap MenuButton; wait 0.5; tap SmallMenu/Logout; see TeacherCode/Close; wait 0.5; tap TeacherCode/Close;"
            "wait 0.5;"
            // The child may begin again, and the stars stay away also after the next visit to the server.
            "tap TeacherMode; wait 0.5; {0} wait 0.5; tap MenuButton; wait 0.5; tap Settings; wait 0.5; press 512 412;"
            "wait 4; release; {1} spot SkelksQuarter/L1_01; tap MenuButton; wait 0.5; tap ChangeProfile; reach "
            "MainMenu 20;"
            "wait 0.5; tap Next; wait 0.5; tap Launch; {1} spot SkelksQuarter/L1_01;"
            "tap MenuButton; wait 0.5; tap ChangeProfile; reach MainMenu 20; wait 0.5; tap TeacherMode;"
            "a lesson later; tap UserBadge; wait 0.5; tap Logout; {0} wait 0.5; tap Logout/Yes; reach ScLoginAccess 30;"
            "see Teacher;",
            kEnterTheTeacherCode, kIntoTheGame, kWinAChapter));
}

// Any page or mail can hold one.
TEST_F(SchoolJourney, ALinkThatMakesNoSenseKeepsNobodyOut) {
    EXPECT_THAT(Journey::Run("home", "student-ylva", "see Student", {"--link", "duzavur://?code=WREN4"}),
                HasSubstr("The link is no address"));
}

}  // namespace
}  // namespace test
