/*
 * Rolls a level from a Dice: an equation built as text from shapes and leaves, the rules that are
 * allowed, a deck and a few switches. An equation is read and solved before it is accepted. What
 * has no field in the level's text reaches the prototype through the `adjust` function, which
 * ListLines wraps once more. The order of the rolls is part of what a seed means, so moving one
 * changes the levels of existing seeds.
 */
#include "play/support/random/RandomLevel.h"

#include <fmt/format.h>

#include <set>

#include "engine/core/Strings.h"
#include "equation/cards/CardArena.h"
#include "equation/cards/CardLine.h"
#include "equation/support/Oracle.h"
#include "equation/text/Notation.h"
#include "rules/RlRuleMgr.h"

namespace test {
namespace {

using namespace equation;

// Repeating an entry makes it likelier: "x" stands here twice among 18, "60" once.
constexpr const char* kLeaves[] = {"x", "x",  "-x", "a",  "a", "-a", "b", "-b", "1",
                                   "1", "-1", "2",  "-2", "3", "4",  "6", "60", "0"};
// L is a leaf and T a term, each rolled anew. F is one leaf throughout the shape.
constexpr const char* kShapes[] = {
    "L",
    "L",
    "L",
    "L",
    "L",
    "L*L",
    "L*L",
    "L*L*L",
    "L/L",
    "L*F/F",
    "F/L*F",
    "2*F + 3*F",
    "F + -F",
    "F - F",
    "(L + T)",
    "(T - L)",
    "L*(L + T)",
    "(L - L)/L",
    "L/L*(L + L)",
    "(F*L + F)",
    "(F*L - L*F)/L",
    "(L/F + L/F)",
    "[L + L]",
    "L*-[L - L]",
    "L/(F*L + F)",
    "L/L*(L/F - L/F)",
};
constexpr const char* kDecks[] = {"a 2", "-a b 3", "x -1 b", "a 0 1", "2"};
constexpr CardType kStyles[] = {CardType::Pokemon, CardType::Letter, CardType::Transparent};
constexpr int kMostCardsAtStart = 14;

std::string RollTerm(Dice& dice) {
    // Rolled once for the whole shape, while each L rolls its own leaf. With "a" as the common
    // leaf, "2*F + 3*F" becomes "2*a + 3*a". A T starts over with a new shape and a new common
    // leaf; as only 3 of the 26 shapes contain a T, the nesting soon ends.
    const std::string common = dice.Pick(kLeaves);
    std::string term;
    for (const char sign : std::string_view{dice.Pick(kShapes)}) {
        term += sign == 'L'   ? dice.Pick(kLeaves)
                : sign == 'F' ? common
                : sign == 'T' ? RollTerm(dice)
                              : std::string{sign};
    }
    return term;
}

std::string RollSide(Dice& dice) {
    std::string side = dice.OneIn(12) ? "- " : "";
    side += RollTerm(dice);
    // Zero to two further terms, so a side has one to three.
    for (int more = dice.Below(3); more > 0; --more) {
        side += dice.OneIn(4) ? " - " : " + ";
        side += RollTerm(dice);
    }
    return side;
}

std::string RollEquation(Dice& dice) {
    CardArena trials;
    const CardArena::Scope scope{trials};
    while (true) {
        std::string equation = RollSide(dice);
        equation += " = " + RollSide(dice);
        const CardLine* line = ReadEquation(equation, CardType::Letter);
        // Equations that are too long or have no exact solution are thrown away and rolled again,
        // for as many tries as it takes.
        if (std::ssize(line->GetEqCard()) <= kMostCardsAtStart && ExactSolution(line)) return equation;
    }
}

// Some moves get their turn only where others are not allowed.
std::string RollRules(Dice& dice) {
    // The set is sorted by name and holds a rule once even if several tools share it, so the rolls
    // below meet the same names in the same order in each run.
    std::set<std::string> names;
    for (const rules::RlToolBase* tool : rules::RlRuleMgr::Instance().m_ToolMgr.m_LTool) {
        for (const rules::RlRuleBase* rule : tool->GetAllRules()) names.insert(rule->m_Name);
    }
    const bool allowsAll = dice.OneIn(2);
    std::vector<std::string> allowed;
    for (const std::string& name : names) {
        // Either every rule is allowed or each one is left out with a chance of one in four.
        if (!allowsAll && dice.OneIn(4)) continue;
        allowed.push_back(name.starts_with("DeckTo") && dice.OneIn(2) ? name + ":manual" : name);
    }
    return engine::Join(allowed, " ");
}

}  // namespace

RandomLevel RandomLevel::Roll(Dice& dice) {
    // Initialisers in braces run from left to right, unlike the arguments of a call, so each field
    // gets the same rolls for a seed.
    RandomLevel level{
        .text = {.equation = RollEquation(dice),
                 .rules = RollRules(dice),
                 .deck = dice.Pick(kDecks),
                 .inLine = dice.OneIn(2),
                 .guidance = !dice.OneIn(8),
                 .style = dice.Pick(kStyles)},
        .hasOnceOnlyDeck = dice.OneIn(5),
        .leavesHoles = dice.OneIn(20),
        .isStacked = dice.OneIn(6),
    };
    // Holds a copy, because the local level is gone by the time this runs. Changing the flags of
    // the returned level later therefore doesn't reach the prototype.
    level.text.adjust = [level](levels::LevelPrototype& prototype) {
        prototype.m_OneCardInDeck = level.hasOnceOnlyDeck;
        prototype.m_CardHoleMode = level.leavesHoles;
        prototype.m_DisplayHorizontaly = !level.isStacked;
    };
    return level;
}

void RandomLevel::ListLines(levels::LevelPrototype::HistoryMode mode) {
    history = mode;
    // The earlier adjustments run first and the mode is set after them, so the last call of
    // ListLines wins.
    text.adjust = [rest = text.adjust, mode](levels::LevelPrototype& prototype) {
        rest(prototype);
        prototype.m_HistoryMode = mode;
    };
}

std::string RandomLevel::Describe() const {
    return fmt::format("{}, deck {}{}, {}, {}{}{}{}, history {}\n    {}", text.equation, text.deck,
                       hasOnceOnlyDeck ? " once" : "", NameOf(text.style), text.inLine ? "in line" : "free",
                       isStacked ? ", stacked" : "", text.guidance ? "" : ", no guidance", leavesHoles ? ", holes" : "",
                       static_cast<int>(history), text.rules);
}

}  // namespace test
