// One device, on which somebody plays the game without a host and a family its own, in the real program.

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/files/Files.h"
#include "shell/support/FamilyJourney.h"
#include "shell/support/GameProcess.h"

namespace test {
namespace {

using namespace engine;
using namespace testing;

// The creature of the first chapter, when none of its levels is won.
constexpr const char* kSeeNoWins = "spot SkelksQuarter/L1_01;";

// The constructor has a recorded run win on the laptop without a host, and the destructor starts
// the same folder without a host again and looks for those wins. So whatever a test does with the
// family in between must leave that save as it was.
class OneDevice : public Test, protected FamilyJourney {
protected:
    OneDevice() {
        PlayWithoutHost("reach Intro; wait 1; tap Play; reach MathPlay 60; reach ScVictory 1800; wait 1;", true);
        // The recordings win for a developer, who has a save of their own.
        const std::filesystem::path saves = bench.UserFolder() / "laptop/game/data";
        // `rename` throws when the winning run left no save, so no test goes on without one. The
        // runs after this one pass no `--autoplay`.
        std::filesystem::rename(saves / "profile_developer.json", saves / "profile_auto.json");
    }
    // Runs while `bench` in the base class still exists, and a failed expectation here still fails
    // the test.
    ~OneDevice() override { PlayWithoutHost(fmt::format("reach Intro; wait 1; {}", kSeeTheWins), false); }

    void PlayWithoutHost(const std::string& script, bool isWon) const {
        const std::filesystem::path folder = bench.UserFolder() / "laptop";
        std::filesystem::create_directories(folder);
        std::vector<std::string> options{"--headless", "--fps", "15", "--finger", script};
        if (isWon) options.emplace_back("--autoplay");
        GameProcess game(folder, options);
        EXPECT_EQ(game.AwaitExitCode(), 0) << game.Output();
    }
    void PlayAtHome(const std::string& script, const std::string& device = "laptop") {
        RunCleanly(device, "Solveig", script);
    }
};

TEST_F(OneDevice, TheFamilysFirstChildBeginsWithACopyOfWhatWasWonWithoutAHost) {
    Files::WriteSafely(bench.UserFolder() / "deployment.json", "{}");
    const std::string first = std::string(kFirstChild) + kIntoTheGame;
    PlayAtHome(first + kSeeTheWins);
    PlayWithoutHost(fmt::format("reach Intro; wait 1; {}", kSeeTheWins), false);

    // With the first child deleted, the same steps must find no wins: the copy is made once, not
    // for whichever child happens to come first.
    PlayAtHome(
        fmt::format("{} tap KidsTab; wait 1; hit Player; wait 1; tap What/Delete; wait 0.5;"
                    "tap UserChoiceDialog/Ok; wait 2;",
                    kOpenTheSettings));
    PlayAtHome(first + kSeeNoWins);
}

TEST_F(OneDevice, AParentsLoginBringsChildrenWhoHaveWonNothingThereAndALogoutTakesNothingAlong) {
    ServeFamily();
    // The tablet signs up first, so that the laptop's login below has a family to find.
    PlayAtHome(fmt::format("reach OnboardingProfile 30; wait 1; tap Next; {} tap Signup; reach TovariFamilyLoginMenu;"
                           "reach TovariSettingsPage 30; see Logout; wait 1;",
                           kOpenTheSettings),
               "tablet");
    PlayAtHome(fmt::format("reach OnboardingProfile 30; wait 1; tap Login; {} {}", kIntoTheGame, kSeeNoWins));
    // After the logout, `Next` in place of `Login` goes on without the account, and that must show
    // no wins either.
    PlayAtHome(fmt::format("{} tap Logout; reach OnboardingProfile 30; see Login; wait 1; tap Next; {} {}",
                           kOpenTheSettings, kIntoTheGame, kSeeNoWins));
}

}  // namespace
}  // namespace test
