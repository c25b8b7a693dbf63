/*
 * Drives seeded random games in one of three ways: a single seed with its diary printed, new seeds
 * for a span of time, or a fixed series for each shard. The environment is asked first, for a seed
 * before minutes. In the last two ways PlayGame keeps the latest diary lines and turns a Foul into
 * a test failure, so that the next seed still gets its turn.
 */
#include "play/support/random/RandomGames.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <deque>
#include <iostream>
#include <random>

#include "engine/core/Strings.h"

namespace test {
namespace {

constexpr std::size_t kDiaryLinesShown = 30;

std::optional<int> NumberFromEnvironment(const char* name) {
    const char* text = std::getenv(name);
    return text ? engine::ParseInt(text) : std::nullopt;
}

void PlayGame(const RandomGame& play, unsigned seed) {
    // After a crash or a hang, this is all there is to go by.
    std::cout << "\rSeed " << seed << std::flush;
    std::string level;
    std::deque<std::string> gestures;
    const auto keepTheLatest = [&](const std::string& line) {
        // A new level makes the gestures of the one before irrelevant, so the report holds only
        // the level that went wrong.
        if (engine::Contains(line, " start ")) {
            level = line;
            gestures.clear();
            return;
        }
        gestures.push_back(line);
        if (gestures.size() > kDiaryLinesShown) gestures.pop_front();
    };
    try {
        play(seed, keepTheLatest);
    } catch (const Foul& foul) {
        ADD_FAILURE() << fmt::format("{}\n{}\n   ...\n{}\nDUZAVUR_RANDOM_SEED={} replays it: {}", foul.what(), level,
                                     fmt::join(gestures, "\n"), seed, foul.what());
    }
}

void PlayNewGamesFor(const RandomGame& play, std::chrono::seconds span) {
    const auto end = std::chrono::steady_clock::now() + span;
    // Starting below a billion keeps the seed within an int, which is how DUZAVUR_RANDOM_SEED is
    // read for the replay.
    for (unsigned seed = std::random_device{}() % 1'000'000'000; std::chrono::steady_clock::now() < end; ++seed) {
        PlayGame(play, seed);
    }
}

}  // namespace

bool IsGameFast() {
    // The library's own checks come with the sanitisers, for which each compiler has another name.
#if defined(__OPTIMIZE__) && !defined(_GLIBCXX_ASSERTIONS)
    return true;
#else
    return false;
#endif
}

bool PlayRandomGames(int shard, const RandomGame& play, const std::function<bool(int games)>& goesOn) {
    if (const auto seed = NumberFromEnvironment("DUZAVUR_RANDOM_SEED")) {
        if (shard == 0) play(*seed, [](const std::string& line) { std::cout << line << std::endl; });
        return false;
    }
    if (const auto minutes = NumberFromEnvironment("DUZAVUR_RANDOM_MINUTES")) {
        // The shards share the time: 60 minutes are 3600 seconds, which leaves 450 for each of the
        // eight.
        PlayNewGamesFor(play, std::chrono::seconds{*minutes * 60 / kRandomShards});
        return false;
    }
    // Shard 3 plays the seeds 3, 11, 19 and so on, so no two shards play the same game.
    for (int game = 0; goesOn(game); ++game) PlayGame(play, game * kRandomShards + shard);
    return true;
}

}  // namespace test
