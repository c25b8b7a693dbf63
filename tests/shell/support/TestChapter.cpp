/*
 * Makes levels as JSON and lays them over a chapter file of the game.
 */
#include "shell/support/TestChapter.h"

#include <fmt/format.h>

namespace test {

using engine::Json;

Json TwoZeros(const Json& changes) {
    Json config = engine::ParseJson(R"({
        "expressionLeft": [{"elt": "Key", "position": [120, 200]}, {"elt": "N0", "position": [320, 300]}],
        "expressionRight": [{"elt": "C1", "position": [620, 200]}, {"elt": "N0", "position": [820, 300]}],
        "deck": [],
        "backgroundImage": "",
        "rules": [{"name": "Kill0", "config": "notauto"}],
        "timer": {"duration": 60, "visible": false},
        "displayRemainingMoves": true,
        "preferedCardType": "pokemon",
        "formatInLine": false,
        "bestCount": 2,
        "bestSolution": ["C1"]
    })");
    // A merge patch goes into objects key by key but replaces arrays whole, so changed "rules"
    // must be given complete.
    config.merge_patch(changes);
    return config;
}

void AddChapter(TestBench& bench, const std::vector<Json>& configs) {
    Json levels = Json::array();
    for (const Json& config : configs) {
        // The number is the count of levels before this one is added, so the third gets "20".
        levels.push_back({{"levelId", fmt::format("{}0", levels.size())}, {"config", config}});
    }
    bench.AddResource("LevelCV2/Chapter01.txt", Json{{"levels", levels}}.dump());
}

}  // namespace test
