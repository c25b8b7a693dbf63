#pragma once

#include <string>

#include "levels/LevelPrototype.h"
#include "play/LevelText.h"
#include "play/support/random/Dice.h"

namespace test {

// A level that nobody designed. Its cards come from so few kinds that most of them have something to meet.
struct RandomLevel {
    static RandomLevel Roll(Dice& dice);

    std::string Describe() const;
    // With a history panel over the board.
    void ListLines(levels::LevelPrototype::HistoryMode mode);

    play::LevelText text;
    bool hasOnceOnlyDeck = false;
    bool leavesHoles = false;
    bool isStacked = false;
    levels::LevelPrototype::HistoryMode history = levels::LevelPrototype::HistoryMode::No;
};

}  // namespace test
