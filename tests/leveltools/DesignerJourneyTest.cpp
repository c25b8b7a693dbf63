// A designer's whole way, in the real program and with a finger: from a new chapter to the child who plays it.

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/core/Json.h"
#include "engine/core/Resources.h"
#include "engine/files/Files.h"
#include "engine/support/TestBench.h"
#include "shell/support/GameProcess.h"

namespace test {
namespace {

using namespace engine;
namespace fs = std::filesystem;

constexpr int kLevels = 3;

// A chapter folder, and three nodes on its map.
constexpr const char* kNewChapter =
    "wait 1; hit Nouveau; wait 0.5; hit 01; wait 0.5; hit btnLevelOpenGreyed; wait 0.3;"
    "tap 300 300; wait 0.2; tap 500 300; wait 0.2; tap 700 300; wait 0.2; spot No File;"
    "hit Creation Eqt; reach MathPlay; wait 1;";

// x + b = b, from the full deck. Then all moves are allowed, and the deck becomes that of the equation.
constexpr const char* kNewLevel =
    "hit Nouveau; wait 1; hit btnExplorateurHOVER; wait 0.5;"
    "hit btnCartes; wait 0.3; hit Toute; wait 1; hit btnCartesHOVER; wait 0.5;"
    "drag 400 720 700 250 1; wait 1; drag 450 720 250 480 1; wait 1;"
    "hit btnRegle; wait 0.3; tap 91 161; wait 0.3; hit btnRegleHOVER; wait 0.3;"
    "hit btnCartes; wait 0.3; hit Board; wait 1; hit btnCartesHOVER; wait 0.3;";

// Across the equal sign.
constexpr const char* kWin = "drag 250 480 700 480 1; wait 2;";

std::string RecordAndSave() {
    return fmt::format(
        "hit Record Test; hit Tester; wait 3; {} spot Best Count 1; hit Retour Editor; wait 1;"
        "hit Sauvegarder; wait 0.5;",
        kWin);
}

class DesignerJourney : public testing::Test {
protected:
    void Run(std::vector<std::string> options, const std::string& script, const fs::path& program) {
        options.insert(options.end(), {"--headless", "--finger", script});
        GameProcess game(bench.UserFolder(), std::move(options), GameProcess::Desktop::Dummy, {}, program);
        EXPECT_EQ(game.AwaitExitCode(), 0);
        EXPECT_EQ(game.Output(), "");
    }

    // What docs/adding-a-level.md tells a designer to do. Answers the game with the new chapter.
    fs::path PublishAsSixthPracticeChapter() {
        const fs::path game = bench.UserFolder() / "published";
        const fs::path made = bench.UserFolder() / "game";
        const fs::path bundle = game / "assets/LevelPractice";
        fs::create_directories(game);
        fs::copy(Resources::Root(), game / "assets", fs::copy_options::recursive);
        fs::copy(GameProcess::Program(), game / "duzavur");

        fs::copy(made / "Data/Chapter01.txt", bundle / "Chapter06.txt");
        for (int level = 0; level < kLevels; ++level) {
            fs::copy(made / fmt::format("Target/Records/Ch01-Lvl{}.txt", level),
                     bundle / fmt::format("Records/Ch06-Lvl{}.txt", level));
        }
        Json chapters = ParseJson(Files::Read(bundle / "ChapterBk.txt"));
        chapters.push_back({{"chapterId", "6"},
                            {"backgroundImage", "FondMaths"},
                            {"nbMaxStars", 3 * kLevels},
                            {"nbStarsToUnlock", 0},
                            {"file", "Chapter06"}});
        Files::WriteSafely(bundle / "ChapterBk.txt", chapters.dump());
        return game / "duzavur";
    }

    TestBench bench;
};

TEST_F(DesignerJourney, AChapterIsMadeByHandAndPlaysInTheGameWhereItsShownSolutionsWin) {
    std::string making = kNewChapter + std::string(kNewLevel) + RecordAndSave();
    making += "hit btnExplorateur; wait 0.3; hit Dupliquer; wait 0.3; hit Dupliquer; wait 0.3;";
    for (int row = 1; row < kLevels; ++row) {
        making += fmt::format("tap 500 {0}; wait 0.3; tap 500 {0}; wait 1; {1} hit btnExplorateur; wait 0.3;",
                              170 + 50 * row, RecordAndSave());
    }
    Run({"--scene", "ScCreateChapter"}, making, GameProcess::Program());

    const fs::path game = PublishAsSixthPracticeChapter();
    // By hand, from the menu.
    Run({},
        fmt::format("tap Extras; tap ExtrasPopup/Practice; reach ScMenuChapPractice; wait 1;"
                    "drag 700 650 100 650; wait 1; hit Chapter 6; reach ScMenuLevelPractice; wait 1; hit Row;"
                    "reach MathPlay; wait 4; {} wait 4; spot HaloPractice",
                    kWin),
        game);
    // By the recordings, which win as a child would.
    Run({"--autoplay", "--level", "Practice/6-1"},
        fmt::format("reach ScVictory 300; wait 1; spot Chapter 6 finished; spot {}", 3 * kLevels), game);
}

}  // namespace
}  // namespace test
