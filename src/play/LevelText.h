#pragma once

#include <functional>
#include <memory>
#include <string>

#include "equation/catalogue/CardType.h"
#include "levels/LevelPrototype.h"

namespace play {

// A level in one line: {"x + a + -a = 2", "XMinusX Kill0"}. See equation/text/Notation.h for the cards.
struct LevelText {
    std::string equation;
    // Blanks between the names. "DeckToAdd:manual" leaves the second half to the player; "*" allows every move
    // of the normal tool, and "*:manual" likewise.
    std::string rules = {};
    // Blanks between the cards: "a -b 3 ()".
    std::string deck = {};
    // The side that the box equals in the end.
    std::string bestSolution = {};
    int bestCount = 0;
    bool inLine = false;
    bool guidance = true;
    equation::CardType style = equation::CardType::Pokemon;
    // For anything else: [](auto& level) { level.m_CardHoleMode = true; }
    std::function<void(levels::LevelPrototype&)> adjust = {};
};

// On a free board the terms lie in rows, far enough apart that a finger between them is near to neither.
std::shared_ptr<levels::LevelPrototype> MakeLevel(const LevelText& text);
// Raises the error that MakeLevel would for its cards. Needs no running game.
void RequireReadable(LevelText text);

}  // namespace play
