// The game has the last word on its levels: each is won by its recording and by a finger, just as the checker says.

#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "engine/core/Resources.h"
#include "engine/core/Strings.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "levels/ChapterManager.h"
#include "levels/LevelBank.h"
#include "levels/LevelBundleManager2.h"
#include "levels/LevelPrototype.h"
#include "play/LevelResult.h"
#include "shell/support/SolutionPlayer.h"

namespace test {
namespace {

using play::InputInfoReader;

constexpr BenchSettings kWideWindow{.width = 1366, .height = 768};
constexpr BenchSettings kSlowWideWindow{.width = 1920, .height = 1080, .framesPerSecond = 30};
// Both are beyond the shapes of the game, which stands between bars there.
constexpr BenchSettings kUprightWindow{.width = 600, .height = 1000};
constexpr BenchSettings kVeryWideWindow{.width = 3440, .height = 1080};
constexpr float kSecondsOfAnyScene = 14;

// Answers the stars.
int ExpectBestWin(PlayTable& table, const Solution& solution) {
    const auto isScored = [&] { return table.Screen().CurrentState() == PlayTable::State::AnimWin; };
    if (!table.Bench().RunUntil(isScored)) throw engine::Error(table.Equation() + " is no win");

    const levels::LevelPrototype& level = *table.Level().levelPrototype;
    const play::LevelResult& result = *table.Screen().levelResult;
    EXPECT_EQ(SortedText(table.Level().GetEqtLine()), solution.end);
    EXPECT_EQ(result.moveCount, solution.steps.back().moves);
    EXPECT_EQ(result.moveCount, level.m_BestCountPossible);
    EXPECT_EQ(result.starCount, 1 + level.m_ShowStarYum + level.m_ShowStarNbCoup);
    return result.starCount;
}

void WatchRecording(PlayTable& table, const Solution&) {
    table.WatchSolution();
    // A solution that is only watched wins nothing, except for the designers' tester.
    InputInfoReader::m_SolutionTester = true;
}

void PlayByHand(PlayTable& table, const Solution& solution) {
    // A child first listens to what is said.
    if (table.Level().levelPrototype->m_IntroTuto) table.Bench().RunFor(kSecondsOfAnyScene);
    SolutionPlayer{table}.Play(solution);
}

// One chapter on one screen and with its tutorials running, so that what a level leaves behind meets the next.
void ExpectAllStars(const SolvedChapter& chapter, BenchSettings window, void (*solve)(PlayTable&, const Solution&)) {
    PlayTable table{chapter.levels.front().place, window};
    ASSERT_EQ(table.Bench().Resolve<levels::LevelBank>().NbLevels(), std::ssize(chapter.levels));

    int stars = 0;
    for (int index = 0; const Solution& solution : chapter.levels) {
        SCOPED_TRACE(solution.name + ", which is --level " + solution.place);
        InputInfoReader::m_SolutionTester = false;
        table.Screen().StartNextLevel(index++);
        table.AwaitStart();
        EXPECT_NO_THROW({
            solve(table, solution);
            stars += ExpectBestWin(table, solution);
        });
        EXPECT_THAT(table.Bench().TakeErrors(), testing::IsEmpty());
    }
    // Names that the game puts together as it runs are beyond tools/check-content.
    for (const engine::LogEntry& entry : table.Bench().Logs()) {
        EXPECT_THAT(entry.message, testing::Not(testing::StartsWith("Missing or unreadable")));
    }
    EXPECT_EQ(stars, table.Bench().Resolve<levels::ChapterManager>().currentChapter->prototype.starMax);
}

class ShippedLevels : public testing::TestWithParam<SolvedChapter> {};

TEST_P(ShippedLevels, AreWonByTheirRecordings) {
    ExpectAllStars(GetParam(), {}, WatchRecording);
}

TEST_P(ShippedLevels, AreWonByTheirRecordingsInASlowWideWindow) {
    ExpectAllStars(GetParam(), kSlowWideWindow, WatchRecording);
}

TEST_P(ShippedLevels, AreWonByAFingerInAWideWindow) {
    ExpectAllStars(GetParam(), kWideWindow, PlayByHand);
}

TEST_P(ShippedLevels, AreWonByAFingerInAnUprightWindow) {
    ExpectAllStars(GetParam(), kUprightWindow, PlayByHand);
}

TEST_P(ShippedLevels, AreWonByAFingerInAVeryWideWindow) {
    ExpectAllStars(GetParam(), kVeryWideWindow, PlayByHand);
}

// A side that is too long for its board is shrunk. By more than a tenth, and twins no longer look alike.
TEST_P(ShippedLevels, StartWithCardsOfOneSize) {
    PlayTable table{GetParam().levels.front().place};
    for (int index = 0; const Solution& solution : GetParam().levels) {
        table.StartWithoutTutorial(index++);
        if (table.Level().levelPrototype->m_DisplayLeftSideOnly) continue;
        const auto [left, right] = table.Level().GetEqtLine()->Sides();
        const auto zoom = [](const equation::CardGroupAdd* side) { return side->Get(0)->m_ZG2.x; };
        EXPECT_NEAR(zoom(left), zoom(right), 0.1) << solution;
    }
}

INSTANTIATE_TEST_SUITE_P(, ShippedLevels, testing::ValuesIn(LoadSolutions()),
                         [](const auto& chapter) { return chapter.param.Name(); });

// Neither a chapter that the checker doesn't know, nor the recording of a level that has gone.
TEST(ShippedLevelsAndRecordings, BelongTogether) {
    const TestBench bench;
    std::vector<std::string> wanted;
    std::vector<std::string> found;
    std::size_t chapterCount = 0;
    for (const SolvedChapter& chapter : LoadSolutions()) {
        for (const Solution& solution : chapter.levels) {
            const auto level = shell::LevelShortcut::Parse(solution.place);
            wanted.push_back(play::LevelRecorder::ShippedPath(level.bundleKey, level.chapterIndex, level.levelIndex));
        }
    }
    levels::LevelBundleManager2 bundles;
    for (const std::string& key : bundles.GetLevelBundleKeys()) {
        bundles.SetLevelBundle(key);
        levels::ChapterBank chapters{bundles};
        chapters.Initialize();
        chapterCount += chapters.chapters.size();
        std::ranges::copy(engine::Resources::List(std::string(bundles.FolderOf(key)) + "/Records"),
                          std::back_inserter(found));
    }
    EXPECT_EQ(chapterCount, LoadSolutions().size());
    EXPECT_THAT(found, testing::UnorderedElementsAreArray(wanted));
}

}  // namespace
}  // namespace test
