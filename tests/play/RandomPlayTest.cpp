// Whatever the player does, the equation keeps its solution and the board comes to rest.
// docs/adding-a-move.md says how to replay a game, and how to play for an hour.

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <deque>
#include <iostream>
#include <random>

#include "engine/core/Strings.h"
#include "play/support/random/RandomPlayer.h"

namespace test {
namespace {

constexpr int kShards = 8;
#if defined(__OPTIMIZE__) && !defined(__SANITIZE_ADDRESS__)
constexpr int kGamesPerShard = 250;
#else
constexpr int kGamesPerShard = 10;
#endif
// A shard plays on until it has seen every move, but not for ever.
constexpr int kMostGamesPerShard = 250;
constexpr std::size_t kDiaryLinesShown = 30;

std::optional<int> NumberFromEnvironment(const char* name) {
    const char* text = std::getenv(name);
    return text ? engine::ParseInt(text) : std::nullopt;
}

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

    void PlayGame(unsigned seed) {
        // After a crash or a hang, this is all there is to go by.
        std::cout << "\rSeed " << seed << std::flush;
        std::string level;
        std::deque<std::string> gestures;
        const auto keepTheLatest = [&](const std::string& line) {
            if (engine::Contains(line, " start ")) {
                level = line;
                gestures.clear();
                return;
            }
            gestures.push_back(line);
            if (gestures.size() > kDiaryLinesShown) gestures.pop_front();
        };
        try {
            RandomPlayer{seed, m_Counts, keepTheLatest}.Play();
        } catch (const Foul& foul) {
            ADD_FAILURE() << fmt::format("{}\n{}\n   ...\n{}\nDUZAVUR_RANDOM_SEED={} replays it: {}", foul.what(),
                                         level, fmt::join(gestures, "\n"), seed, foul.what());
        }
    }

    void Replay(unsigned seed) {
        RandomPlayer{seed, m_Counts, [](const std::string& line) { std::cout << line << std::endl; }}.Play();
    }

    void PlayNewGamesFor(std::chrono::seconds span) {
        const auto end = std::chrono::steady_clock::now() + span;
        for (unsigned seed = std::random_device{}() % 1'000'000'000; std::chrono::steady_clock::now() < end; ++seed) {
            PlayGame(seed);
        }
    }

    MoveCounts m_Counts;
};

TEST_P(RandomPlay, KeepsTheSolutionAndComesToRest) {
    const int shard = GetParam();
    if (const auto seed = NumberFromEnvironment("DUZAVUR_RANDOM_SEED")) {
        if (shard == 0) Replay(*seed);
        return;
    }
    if (const auto minutes = NumberFromEnvironment("DUZAVUR_RANDOM_MINUTES")) {
        return PlayNewGamesFor(std::chrono::seconds{*minutes * 60 / kShards});
    }
    for (int game = 0; game < kGamesPerShard || (game < kMostGamesPerShard && !HasSeenEveryMove()); ++game) {
        PlayGame(game * kShards + shard);
    }
    EXPECT_TRUE(HasSeenEveryMove()) << "The player never made the moves that are counted 0 below";
}

INSTANTIATE_TEST_SUITE_P(Shard, RandomPlay, testing::Range(0, kShards));

}  // namespace
}  // namespace test
