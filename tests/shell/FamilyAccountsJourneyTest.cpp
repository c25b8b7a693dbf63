// Several parents and several devices, in the real program: no child loses a win to another, and nobody an account.

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "shell/support/FamilyJourney.h"

namespace test {
namespace {

using namespace engine;
using namespace testing;

constexpr const char* kWinALevel = "tap Play; reach MathPlay 60; wait 5; spot 1-2;";
// Who has won nothing goes straight to the first level.
constexpr const char* kSeeOneWin = "spot SkelksQuarter/L1_01; tap Play; reach ScMenuChap 20;";

class FamilyAccounts : public Test, protected FamilyJourney {
protected:
    FamilyAccounts() { ServeFamily(); }
};

// The older one has tapped "Next" on the laptop, the younger one on the tablet, so the program calls both "Player".
TEST_F(FamilyAccounts, TwoPlayersOfOneGivenNameStayTwoOnEveryDevice) {
    const auto play = [](const char* child) {
        return fmt::format(
            "reach TovariFamilyIslandsOverview 30; wait 1.5; tap {}; reach TovariFamilyLaunchpad; wait 1;"
            "tap Play; reach Intro 20; wait 1;",
            child);
    };
    RunCleanly("laptop", "Solveig", fmt::format("{} {} {}", kFirstChild, kIntoTheGame, kWinAChapter));
    RunCleanly("tablet", "Solveig", fmt::format("{} {} {}", kFirstChild, kIntoTheGame, kWinALevel));
    RunCleanly("laptop", "Solveig",
               fmt::format("{} tap Signup; reach TovariFamilyLoginMenu; reach TovariSettingsPage 30; see Logout;",
                           kOpenTheSettings));
    RunCleanly(
        "tablet", "Solveig",
        fmt::format("{} tap Login; see UserChoiceDialog/Cancel; wait 1; spot Children on this device: Player; tap "
                    "UserChoiceDialog/Ok;"
                    "reach TovariSettingsPage 30; wait 1; tap Back; {} {}",
                    kOpenTheSettings, play("Player 2"), kSeeOneWin));
    RunCleanly("laptop", "Solveig", play("Player") + kSeeTheWins);
}

TEST_F(FamilyAccounts, AVisitorsLoginLeavesTheFamilyItsChild) {
    const std::string logInAndSeeTheQuestion = fmt::format(
        "{} tap Login; see UserChoiceDialog/Cancel; wait 1; spot Children on this device: Player;", kOpenTheSettings);
    RunCleanly("laptop", "parent-noor", fmt::format("{} {} {}", kFirstChild, kIntoTheGame, kWinALevel));
    // Here the visitor closes the program, and logs in all the same.
    RunCleanly("laptop", "parent-noor", logInAndSeeTheQuestion);
    RunCleanly("laptop", "parent-noor",
               logInAndSeeTheQuestion +
                   "tap UserChoiceDialog/Cancel; reach TovariSettingsPage 30; wait 1; tap Logout;"
                   "reach TovariFamilyIslandsOverview 30; wait 1;");
    RunCleanly("laptop", "parent-bastian", fmt::format("{} {}", kIntoTheGame, kSeeOneWin));
    RunCleanly("laptop", "parent-bastian",
               logInAndSeeTheQuestion + "tap UserChoiceDialog/Ok; reach TovariSettingsPage 30; wait 2;");
    RunCleanly("tablet", "parent-bastian",
               fmt::format("reach OnboardingProfile 30; wait 1; tap Login; {} {}", kIntoTheGame, kSeeOneWin));
}

// The first one's account has no child yet, so the screen still says "Welcome!".
TEST_F(FamilyAccounts, TheNextOneAtTheMachineNeedsAPasswordForAParentsAccount) {
    constexpr const char* kLogIn = "reach OnboardingProfile 30; wait 1; tap Login; reach TovariFamilyLoginMenu;";
    RunCleanly("laptop", "parent-noor", fmt::format("{} reach TovariFamilyIslandsOverview 30; wait 1;", kLogIn));
    RunCleanly("laptop", "parent-bastian",
               fmt::format("{} {} tap Logout; reach OnboardingProfile 30; see Login;", kLogIn, kOpenTheSettings));
    RunCleanly("laptop", "parent-bastian", "reach OnboardingProfile 30; see Login;");
}

}  // namespace
}  // namespace test
