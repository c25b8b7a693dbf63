/*
 * Checks how a won level is judged: which terms of the answer match the best solution, how many
 * stars it earns, and what moves and time cost. A table supplies the level, and ComputeResult
 * reads its present state and fills the public fields that the tests compare. One result object
 * serves several games or moments, so each call has to replace what the previous one left.
 */
#include "play/LevelResult.h"

#include <gtest/gtest.h>

#include "play/support/MoveTable.h"

namespace test {
namespace {

using play::LevelResult;

// One flag per term of the answer. A term of the best solution can be used up: in a + a against a,
// the second a finds no partner. Signs count by value, so b + -2*a equals b - 2*a. A bracket
// matches when its whole expansion is there, hence c*(a + b) fails against c*a alone. A
// superfluous factor 1 still spoils a term.
TEST(LevelResult, TermsOfTheAnswerAreMatchedWithTheBestSolutionByWorth) {
    const struct {
        const char* won;
        const char* best;
        std::vector<bool> isGood;
    } cases[] = {
        {"x = a + 2", "2 + a", {true, true}},
        {"a + 0 = x", "a", {true, false}},
        {"x = a + a", "a", {true, false}},
        {"x = -a", "a", {false}},
        {"x = b + -2*a", "b - 2*a", {true, true}},
        {"x = b - 2*a", "b + -2*a", {true, true}},
        {"x = b - 2*a", "b + 2*a", {true, false}},
        {"x = 1*a*b", "a*b", {false}},
        {"x = c*(a + b)", "c*a + c*b", {true}},
        {"x = c*a + c*b", "c*(a + b)", {true, true}},
        {"x = c*(a + b)", "c*a", {false}},
        {"x = d - c*(a + b)", "d - c*a - c*b", {true, true}},
        {"x = d - c*(a + b)", "d + c*a + c*b", {true, false}},
        // Multiplied out, the brackets would fill the memory.
        {"x = b + (a + 2 + 3)*(a + 2 + 3)*(a + 2 + 3)*(a + 2 + 3)*(a + 2 + 3)*(a + 2 + 3)*(a + 2 + 3)*(a + 2 + 3)"
         "*(a + 2 + 3)*(a + 2 + 3)*(a + 2 + 3)*(a + 2 + 3)*(a + 2 + 3)*(a + 2 + 3)*(a + 2 + 3)*(a + 2 + 3)",
         "a + b",
         {true, false}},
    };
    MoveTable table{{"x = 1"}};
    LevelResult result{table.Level()};
    for (const auto& [won, best, isGood] : cases) {
        SCOPED_TRACE(testing::Message() << won << " against " << best);
        table.Start({.equation = won, .bestSolution = best});
        result.ComputeResult();
        EXPECT_EQ(result.m_LIsGood, isGood);
        // The side where x stands alone is found on the right too, as in "a + 0 = x".
        EXPECT_EQ(Write(result.m_EmptySide), "x");
    }
}

// With a best count of 5, five moves earn 3 stars and six earn 2. The penalty of 33000 is absent
// at 9 moves and present at 10, twice the best. An untidy a + 0 gets 1 star even after a single
// move, so the star for moves depends on tidiness. A star that the level does not show cannot be
// won.
TEST(LevelResult, StarsComeForATidyAnswerAndThenForFewMoves) {
    const struct {
        const char* won;
        int moves;
        bool hasTidyStar;
        bool hasMovesStar;
        int stars;
        int movePenalty;
    } cases[] = {
        {"x = a", 5, true, true, 3, 0},      {"x = a", 6, true, true, 2, 0},     {"x = a", 9, true, true, 2, 0},
        {"x = a", 10, true, true, 2, 33000}, {"x = a + 0", 1, true, true, 1, 0}, {"x = a", 5, false, true, 2, 0},
        {"x = a", 5, false, false, 1, 0},
    };
    MoveTable table{{"x = 1"}};
    LevelResult result{table.Level()};
    for (const auto& row : cases) {
        SCOPED_TRACE(testing::Message() << row.won << " in " << row.moves);
        table.Start({.equation = row.won, .bestSolution = "a", .bestCount = 5, .adjust = [&](auto& level) {
                         level.m_ShowStarYum = row.hasTidyStar;
                         level.m_ShowStarNbCoup = row.hasMovesStar;
                     }});
        // Counts moves without playing them. Start has to reset the counter, or the row after the
        // one with 10 moves would be penalised as well.
        for (int move = 0; move < row.moves; ++move) board::RunningLevel::AddAMove();
        result.ComputeResult();
        EXPECT_EQ(result.starCount, row.stars);
        EXPECT_EQ(result.movePointCount, row.movePenalty);
    }
}

TEST(LevelResult, TimeCostsPointsFromHalfTheLimitOn) {
    MoveTable table{{.equation = "x = a", .bestSolution = "a", .adjust = [](auto& level) {
                         level.m_Timer = {.m_InUse = true, .m_TimeMax = 4, .m_IsVisible = true};
                     }}};
    LevelResult result{table.Level()};
    const auto pointsAt = [&](float seconds) {
        // Takes a time since the start and runs just the difference, so calls must come with
        // rising times.
        table.Bench().RunFor(seconds - table.Level().timer.GetCurrentTimeSinceStart());
        result.ComputeResult();
        return result.m_NbPntTot;
    };

    EXPECT_EQ(pointsAt(1.9f), 100000);
    // The loss grows from 0 at 2 s, half the limit, to 33000 at 4 s; 3 s is midway and costs
    // 16500. The tolerance of 400 allows for about 0.02 s of frame rounding.
    EXPECT_NEAR(pointsAt(3), 100000 - 16500, 400);
    // Past the limit the loss stays at its maximum, and the remaining share stops at 0 instead of
    // turning negative.
    EXPECT_EQ(pointsAt(5), 100000 - 33000);
    EXPECT_EQ(table.Level().timer.PercentRemaining(), 0);
}

}  // namespace
}  // namespace test
