#pragma once

// What the file of a step needs: its bases, the cards, and the searches and places that steps share.

#include <algorithm>
#include <array>
#include <vector>

#include "board/CardGroupDeck.h"
#include "board/LevelFunc.h"
#include "board/RunningLevel.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/cards/TreeTools.h"
#include "rules/RlRuleMgr.h"
#include "rules/RuleName.h"
#include "tutorials/MthTutoBk.h"
#include "tutorials/MthTutoCycle.h"

namespace tutorials {

inline board::RunningLevel& Level() {
    return *board::RunningLevel::instance;
}

inline rules::RlRuleMgr& Rules() {
    return rules::RlRuleMgr::Instance();
}

template <class Rule>
Rule& RuleNamed(std::string_view name) {
    return dynamic_cast<Rule&>(*Rules().FindRule(name));
}

// --- The live board. Lists are in reading order.

std::array<equation::CardGroupAdd*, 2> Sides();
equation::CardGroupAdd* LeftSide();
equation::CardGroupAdd* RightSide();
std::vector<equation::CardGroupMult*> Products();
// The cards that show this number or its opposite, at any depth.
equation::CardList NumbersIn(const equation::CardGroup* group, int number);
int CountZeros(const equation::CardGroup* group);
// The factors above the bar, or below it, that are single cards.
equation::CardList LeavesInRow(const equation::CardGroupMult* product, bool row);
// The value text of a single card: "a", "-3". Empty for anything else.
std::string_view ValueOf(const equation::Card* card);
// None when the deck is shorter.
equation::Card* DeckCard(int index);

// The first of the cards that passes the test, or none.
template <class Cards, class Test>
typename Cards::value_type FirstOf(const Cards& cards, Test test) {
    const auto found = std::ranges::find_if(cards, test);
    return found == cards.end() ? nullptr : *found;
}

// --- Places

// So many of the card's widths and heights from its top left corner.
engine::Vector2 Beside(const equation::Card* card, float widths, float heights);
// The same as a hand point. The hand doesn't shrink with the cards, so this makes up for its reach.
engine::Vector2 HandAt(const equation::Card* card, float widths, float heights);
// The hand point for touching the card.
inline engine::Vector2 TopOf(const equation::Card* card) {
    return HandAt(card, 0, -0.5f);
}
// A place that was chosen on a 4:3 screen, moved as a level's cards are on the present one.
engine::Vector2 OnThisScreen(engine::Vector2 place);

// A line of chalk: tilted, and there at once.
MthTutoTextArrow::Text Note(std::string key, engine::Vector2 place);

}  // namespace tutorials
