// Whatever the player does, the equation keeps its solution and the board comes to rest.
// docs/adding-a-move.md says how to replay a game, and how to play for an hour.

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <iostream>

#include "play/support/MoveTable.h"
#include "play/support/random/RandomGames.h"

namespace test {
namespace {

const int kGamesPerShard = IsGameFast() ? 250 : 10;
// A shard plays on until it has seen every move, but not for ever.
constexpr int kMostGamesPerShard = 250;

class RandomPlay : public testing::TestWithParam<int> {
protected:
    RandomPlay() {
        const MoveTable table{{"x = 1"}};
        for (const rules::RlToolBase* tool : table.Rules().m_ToolMgr.m_LTool) {
            for (const rules::RlRuleBase* rule : tool->GetAllRules()) m_Counts[rule->m_Name] = 0;
        }
    }

    ~RandomPlay() override {
        int total = 0;
        for (const auto& [rule, count] : m_Counts) total += count;
        std::cout << fmt::format("\n{} moves: {}\n", total, m_Counts);
    }

    bool HasSeenEveryMove() const {
        return std::ranges::all_of(m_Counts, [](const auto& ruleAndCount) { return ruleAndCount.second > 0; });
    }

    MoveCounts m_Counts;
};

TEST_P(RandomPlay, KeepsTheSolutionAndComesToRest) {
    const auto play = [this](unsigned seed, const RandomPlayer::Diary& diary) {
        Dice dice{seed};
        MoveTable table{{"x = 1"}, RandomPlayer::RollDevice(dice)};
        RandomPlayer{dice, table, m_Counts, diary}.Play();
    };
    const auto goesOn = [this](int games) {
        return games < kGamesPerShard || (games < kMostGamesPerShard && !HasSeenEveryMove());
    };
    if (!PlayRandomGames(GetParam(), play, goesOn)) return;
    EXPECT_TRUE(HasSeenEveryMove()) << "The player never made the moves that are counted 0 below";
}

INSTANTIATE_TEST_SUITE_P(Shard, RandomPlay, testing::Range(0, kRandomShards));

}  // namespace
}  // namespace test
