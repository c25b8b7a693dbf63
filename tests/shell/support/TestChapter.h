#pragma once

#include <vector>

#include "engine/core/Json.h"
#include "engine/support/TestBench.h"

namespace test {

// The configuration of the level x + 0 = a + 0, whose zeros can be tapped away. `changes` replaces keys of it,
// and a null removes one.
engine::Json TwoZeros(const engine::Json& changes = engine::Json::object());

// Makes these levels the game's first chapter, with the ids "00", "10", "20" and so on. Before the game starts.
void AddChapter(TestBench& bench, const std::vector<engine::Json>& configs);

}  // namespace test
