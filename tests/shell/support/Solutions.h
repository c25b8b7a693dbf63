#pragma once

#include <ostream>
#include <string>
#include <vector>

#include "equation/cards/CardFwd.h"

// The best solution of every shipped level, as tools/levels/check has found it and written it to solutions.json.
// Those of levels that the checker can't play are written there by hand.
namespace test {

struct SolutionStep {
    std::string move;  // the name of its rule, or of a button of the history panel: "HandIn", "Finish"
    // Those that the finger touches, in that order, as SortedText has them. "/a" lies below the bar.
    std::vector<std::string> cards;
    // The side and, on it, the sum or product that holds the cards. Both are empty for a card of the deck,
    // unless it goes to one side only. Written by hand, a step may leave out what isn't needed to find its cards.
    std::string side;
    std::string group;
    // What the counter and the board show afterwards. Written by hand, only the last step needs them.
    int moves = 0;
    std::string line;
};

struct Solution {
    std::string place;  // for LevelShortcut::Parse: "AppCV2/5-7"
    std::string name;   // in the checker's table: "CV2 5-21"
    std::string start;
    std::string end;  // once the win has opened all created cards
    std::vector<SolutionStep> steps;

    friend std::ostream& operator<<(std::ostream& out, const Solution& solution) { return out << solution.place; }
};

struct SolvedChapter {
    std::string place;  // "AppCV2/5"
    std::vector<Solution> levels;

    // Fit for the name of a test: "AppCV2_5".
    std::string Name() const;
    friend std::ostream& operator<<(std::ostream& out, const SolvedChapter& chapter) { return out << chapter.place; }
};

// In the order of play.
std::vector<SolvedChapter> LoadSolutions();

// A card or a line with the parts of each group sorted, which is how the checker knows it: "-a + 2*x/3 = (1 + b)".
// A side by itself reads like a bracket.
std::string SortedText(const equation::Card* card);

}  // namespace test
