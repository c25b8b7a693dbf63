// The whole game, in the real program. A finger finds the way through the menus by what it sees,
// and the shipped recordings play the levels.

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/support/TestBench.h"
#include "levels/ChapterBank.h"
#include "levels/LevelBundleManager2.h"
#include "shell/support/GameProcess.h"

namespace test {
namespace {

constexpr const char* kIntoPractice = "tap Extras; tap ExtrasPopup/Practice; reach ScMenuChapPractice; wait 1;";
constexpr const char* kToTheVictory = "reach MathPlay 60; reach ScVictory 1800; wait 1;";

class Journey : public testing::Test {
protected:
    // All that the first `count` chapters of a bundle have to give.
    static int StarsOf(std::string_view bundle, int count) {
        levels::LevelBundleManager2 bundles;
        bundles.SetLevelBundle(bundle);
        levels::ChapterBank bank{bundles};
        bank.Initialize();
        int stars = 0;
        for (int index = 0; index < count; ++index) stars += bank.chapters.at(index).starMax;
        return stars;
    }

    // One start of the program, always on the same files. Few frames, since all levels take most of an hour.
    void Run(const std::string& script) {
        GameProcess game(bench.UserFolder(), {"--headless", "--autoplay", "--fps", "15", "--finger", script});
        EXPECT_EQ(game.AwaitExitCode(), 0);
        EXPECT_EQ(game.Output(), "");
    }

    TestBench bench;
};

TEST_F(Journey, FromTheFirstStartToTheDiplomaAndTenGrownCreaturesTomorrow) {
    std::string today = "spot SkelksQuarter/L1_01; tap Play; reach IntroLevel1;";
    std::string tomorrow;
    for (int number = 1; number <= 10; ++number) {
        const int stars = StarsOf("AppCV2", number);
        if (number > 1) {
            today += fmt::format("reach ScMenuChap; wait 1; hit ile{}; reach ScMenuLevel; wait 1;", number);
            today += "hit Scenes/ScMenuLevel/Open;";
        }
        today += kToTheVictory;
        today +=
            fmt::format("spot Chapter {0} finished; spot Skelks/L{0}_08; spot {1}; hit BtnSuivant;", number, stars);
        if (number == 4) today += fmt::format("reach ScDiplomaInter; wait 1; spot {0}/{0}; hit BtnSuivant;", stars);
        tomorrow += fmt::format("spot SkelksQuarter/L{}_08;", number);
    }
    today += fmt::format("reach ScVictoryAll; wait 1; hit {0}/{0};", StarsOf("AppCV2", 10));
    today += fmt::format("reach ScDiploma; wait 1; spot {0}/{0}; hit BtnSuivant; reach Intro", StarsOf("AppCV2", 10));
    Run(today);
    Run(tomorrow);
}

TEST_F(Journey, PracticeLeavesTheStarsOfTheMainGameAlone) {
    const std::string seePracticeStars = fmt::format("spot {0}/{0};", StarsOf("Practice", 1));
    // In the hall of fame, and then by the play button, which takes only a child without a star to the opening.
    const std::string seeNoMainStars = fmt::format(
        "reach Intro; wait 1; spot SkelksQuarter/L1_01; tap Extras; hit Hall of fame; reach ScHallOfFame; wait 1;"
        "spot 0/{}; key escape; reach Intro; wait 1; tap Play; reach IntroLevel1;",
        StarsOf("AppCV2", 1));
    Run(
        fmt::format("{} hit Tile; reach ScMenuLevelPractice; wait 1; hit Row; {} spot StagePractice; hit BtnSuivant;"
                    "reach ScMenuChapPractice; wait 1; {} key escape; {}",
                    kIntoPractice, kToTheVictory, seePracticeStars, seeNoMainStars));
    // This time the window closes in the middle of practice.
    Run(kIntoPractice + seePracticeStars +
        "hit Tile; reach ScMenuLevelPractice; wait 1; hit Row; reach ScVictory 1800");
    Run(seeNoMainStars);
}

}  // namespace
}  // namespace test
