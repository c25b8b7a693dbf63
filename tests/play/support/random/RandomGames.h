#pragma once

#include <functional>

#include "play/support/random/RandomPlayer.h"

namespace test {

// Plays whole games, each decided by its seed, and raises a Foul where one goes wrong.
using RandomGame = std::function<void(unsigned seed, const RandomPlayer::Diary& diary)>;

constexpr int kRandomShards = 8;

// Whether it was built with optimisation and without sanitisers. Only a fixture can tell: the tests' own lines are
// never optimised.
bool IsGameFast();

// Plays the seeds of one of eight shards for as long as `goesOn` likes, which hears how many there were. A foul fails
// the test, and shows the gestures that led to it. Answers false where the environment asked for other games:
// DUZAVUR_RANDOM_SEED=265 replays that one aloud, and DUZAVUR_RANDOM_MINUTES=60 plays new ones for an hour in all.
bool PlayRandomGames(int shard, const RandomGame& play, const std::function<bool(int games)>& goesOn);

}  // namespace test
