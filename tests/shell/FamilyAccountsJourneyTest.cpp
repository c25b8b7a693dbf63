// Several parents and several devices, in the real program: no child loses a win to another, and nobody an account.

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/core/Json.h"
#include "engine/support/LoopbackClient.h"
#include "shell/support/Journey.h"
#include "standin/CloudStandIn.h"
#include "standin/FamilyStandIn.h"

namespace test {
namespace {

using namespace engine;
using namespace testing;

constexpr const char* kFirstChild = "reach OnboardingProfile 30; wait 1; tap Next;";
constexpr const char* kIntoTheGame =
    "reach TovariFamilyIslandsOverview 30; wait 1; tap Play; reach TovariFamilyLaunchpad; wait 1; tap Play;"
    "reach Intro 20; wait 1;";
constexpr const char* kWinAChapter = "tap Play; reach MathPlay 60; reach ScVictory 1800; wait 2;";
constexpr const char* kWinALevel = "tap Play; reach MathPlay 60; wait 5; spot 1-2;";
// The creature of the first chapter is grown up when all levels are won. Who has won none goes straight to the first.
constexpr const char* kSeeAllWins = "spot SkelksQuarter/L1_08;";
constexpr const char* kSeeOneWin = "spot SkelksQuarter/L1_01; tap Play; reach ScMenuChap 20;";
constexpr const char* kOpenTheSettings =
    "reach TovariFamilyIslandsOverview 30; wait 1; tap Safe/Settings; see Year; wait 0.5; type 1980;"
    "reach TovariSettingsPage; wait 1;";

class FamilyAccounts : public Test, protected Journey {
protected:
    FamilyAccounts() : Journey("family") {
        world.Add<standin::CloudStandIn>();
        world.Add<standin::FamilyStandIn>();
        Serve([](Json& deployment) {
            deployment["TovariFamilyProductSettings"]["oauthRedirectUriMobile"] =
                fmt::format("http://127.0.0.1:{}/family", LoopbackClient::FreePort());
        });
    }

    void Run(const std::string& device, const std::string& parent, const std::string& script) {
        EXPECT_THAT(Journey::Run(device, parent, script), Not(HasSubstr("Exception")));
    }
};

// The older one has tapped "Next" on the laptop, the younger one on the tablet, so the program calls both "Player".
TEST_F(FamilyAccounts, TwoPlayersOfOneGivenNameStayTwoOnEveryDevice) {
    const auto play = [](const char* child) {
        return fmt::format(
            "reach TovariFamilyIslandsOverview 30; wait 1.5; tap {}; reach TovariFamilyLaunchpad; wait 1;"
            "tap Play; reach Intro 20; wait 1;",
            child);
    };
    Run("laptop", "Solveig", fmt::format("{} {} {}", kFirstChild, kIntoTheGame, kWinAChapter));
    Run("tablet", "Solveig", fmt::format("{} {} {}", kFirstChild, kIntoTheGame, kWinALevel));
    Run("laptop", "Solveig",
        fmt::format("{} tap Signup; reach TovariFamilyLoginMenu; reach TovariSettingsPage 30; see Logout;",
                    kOpenTheSettings));
    Run("tablet", "Solveig",
        fmt::format("{} tap Login; see UserChoiceDialog/Cancel; wait 1; spot Children on this device: Player; tap "
                    "UserChoiceDialog/Ok;"
                    "reach TovariSettingsPage 30; wait 1; tap Back; {} {}",
                    kOpenTheSettings, play("Player 2"), kSeeOneWin));
    Run("laptop", "Solveig", play("Player") + kSeeAllWins);
}

TEST_F(FamilyAccounts, AVisitorsLoginLeavesTheFamilyItsChild) {
    const std::string logInAndSeeTheQuestion = fmt::format(
        "{} tap Login; see UserChoiceDialog/Cancel; wait 1; spot Children on this device: Player;", kOpenTheSettings);
    Run("laptop", "parent-noor", fmt::format("{} {} {}", kFirstChild, kIntoTheGame, kWinALevel));
    // Here the visitor closes the program, and logs in all the same.
    Run("laptop", "parent-noor", logInAndSeeTheQuestion);
    Run("laptop", "parent-noor",
        logInAndSeeTheQuestion +
            "tap UserChoiceDialog/Cancel; reach TovariSettingsPage 30; wait 1; tap Logout;"
            "reach TovariFamilyIslandsOverview 30; wait 1;");
    Run("laptop", "parent-bastian", fmt::format("{} {}", kIntoTheGame, kSeeOneWin));
    Run("laptop", "parent-bastian",
        logInAndSeeTheQuestion + "tap UserChoiceDialog/Ok; reach TovariSettingsPage 30; wait 2;");
    Run("tablet", "parent-bastian",
        fmt::format("reach OnboardingProfile 30; wait 1; tap Login; {} {}", kIntoTheGame, kSeeOneWin));
}

// The first one's account has no child yet, so the screen still says "Welcome!".
TEST_F(FamilyAccounts, TheNextOneAtTheMachineNeedsAPasswordForAParentsAccount) {
    constexpr const char* kLogIn = "reach OnboardingProfile 30; wait 1; tap Login; reach TovariFamilyLoginMenu;";
    Run("laptop", "parent-noor", fmt::format("{} reach TovariFamilyIslandsOverview 30; wait 1;", kLogIn));
    Run("laptop", "parent-bastian",
        fmt::format("{} {} tap Logout; reach OnboardingProfile 30; see Login;", kLogIn, kOpenTheSettings));
    Run("laptop", "parent-bastian", "reach OnboardingProfile 30; see Login;");
}

}  // namespace
}  // namespace test
