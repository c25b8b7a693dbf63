#pragma once

#include <functional>
#include <memory>
#include <string>

#include "equation/cards/CardFwd.h"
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

// The places that a free board needs: rows, far enough apart that a finger between two terms is near to neither.
void SpreadOut(const equation::CardLine& line);
std::shared_ptr<levels::LevelPrototype> MakeLevel(const LevelText& text);
// Raises the error that MakeLevel would for its cards. Needs no running game.
void RequireReadable(LevelText text);

}  // namespace play
