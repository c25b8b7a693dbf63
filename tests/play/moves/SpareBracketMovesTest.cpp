/*
 * Plays bracket rules that FindRule doesn't return, by making each one through the registry and
 * forcing it on the current tool. Offer comes first: it builds the table, puts the rule in both
 * the drag and tap lists and keeps the exact solution of the starting equation. The test then
 * makes its gestures, and ExpectResult compares the equation, checks it against the kept solution
 * and makes sure that no leftovers or round remain.
 */
#include <gtest/gtest.h>

#include "equation/support/Oracle.h"
#include "play/support/MoveTable.h"
#include "rules/RuleRegistry.h"

namespace test {
namespace {

constexpr const char* kRound = "Anims/brackets/FactorizeArea";

// A table whose only move is one that the normal tool doesn't list.
class SpareBracketMoves : public testing::Test {
protected:
    MoveTable& Offer(std::string_view name, const LevelText& level) {
        // The old table goes before its rule is replaced, because its tool's lists hold raw
        // pointers to that rule.
        m_Table.reset();
        m_Rule = rules::RuleRegistry::Make(name);
        MoveTable& table = m_Table.emplace(level);
        rules::RlToolBase& tool = *table.Rules().m_ToolMgr.m_CurrentTool;
        tool.m_LRuleDrag = tool.m_LRuleClic = {m_Rule.get()};
        m_Solution = ExactSolution(table.Level().GetEqtLine());
        return table;
    }

    void ExpectResult(std::string_view equation, int moves = 0) {
        EXPECT_EQ(m_Table->Equation(), equation);
        EXPECT_TRUE(IsSolvedBy(m_Table->Level().GetEqtLine(), m_Solution.value()));
        EXPECT_EQ(m_Table->Moves(), moves);
        EXPECT_EQ(m_Table->Leftovers(), "");
        EXPECT_FALSE(m_Table->Shows(kRound));
    }

private:
    // Declared before m_Table so that it is destroyed after it; the table's tool points to this
    // rule.
    std::unique_ptr<rules::RlRuleBase> m_Rule;
    std::optional<MoveTable> m_Table;
    std::optional<Exact> m_Solution;
};

TEST_F(SpareBracketMoves, NoLevelCanAllowThem) {
    MoveTable table{{"x = 1"}};
    for (const char* name : {"Distribute", "Distribute2", "Factorize", "Factorize2", "KillBubble2"}) {
        EXPECT_EQ(table.Rules().FindRule(name), nullptr) << name;
    }
}

// Everything behind a slash is denominator, so x/a*(b + c) means x/(a*(b + c)) and the a stays
// below. In the last case a is above and the bracket below, so nothing changes.
TEST_F(SpareBracketMoves, DistributePutsTheFactorBehindEveryTerm) {
    for (const auto& [before, after] : {
             std::pair{"a*(b - x) = 1", "(b*a - x*a) = 1"},
             {"(b - x)/a = 1", "(b/a - x/a) = 1"},
             {"x/a*(b + c) = 1", "x/(b*a + c*a) = 1"},
             {"a*x/(b + c) = 1", "a*x/(b + c) = 1"},
         }) {
        MoveTable& table = Offer("Distribute", {before});
        table.Drag("a", table.RightOf("b"));
        ExpectResult(after);
    }
}

// The new product goes to the end of the sum, and a term that is only the factor leaves a 1. A 3
// below and a 3 above don't join.
TEST_F(SpareBracketMoves, FactorizeJoinsTwoTerms) {
    for (const auto& [before, after] : {
             std::pair{"3*x + 3*a + b = 1", "b + 3*(x + a) = 1"},
             {"3/a - 3 = x", "3*(1/a - 1) = x"},
             {"x/3 + a/3 = 1", "(x + a)/3 = 1"},
             {"x/3 + 3*a = 1", "x/3 + 3*a = 1"},
         }) {
        Offer("Factorize", {before}).Drag("3", "3#2");
        ExpectResult(after);
    }
}

TEST_F(SpareBracketMoves, Distribute2WaitsForTheTappedFactorOnTheRound) {
    MoveTable& table = Offer("Distribute2", {"a*(x - b) = 1"});
    const engine::Vector2 round = table.Above("(x - b)", 0);

    table.Tap("a");
    EXPECT_TRUE(table.Shows(kRound));
    table.Drag("b", round);
    EXPECT_EQ(table.TakeSounds(), (Sounds{"ParticleWizz", "Abort"}));

    table.Drag("a", round);
    ExpectResult("(a*x - a*b) = 1");
}

TEST_F(SpareBracketMoves, Factorize2WaitsForEveryOccurrenceOnTheRound) {
    MoveTable& table = Offer("Factorize2", {"(a*x - a/b) = 1"});
    const engine::Vector2 round = table.Above("(a*x - a/b)", 0);

    table.Tap("a");
    table.Drag("a", round);
    table.Undo();
    ExpectResult("(a*x - a/b) = 1");

    table.Film("Factorize2", [&] {
        table.Tap("a");
        table.Drag("a", round);
        // The same a again: one Abort for both drags shows that an occurrence counts once, and a#2
        // is still needed.
        table.Drag("a", round);
        EXPECT_EQ(std::ranges::count(table.TakeSounds(), "Abort"), 1);
        table.Drag("a#2", round);
    });
    ExpectResult("a*(x - 1/b) = 1", 1);
}

TEST_F(SpareBracketMoves, KillBubble2BurstsTheInnermostBubbleUnderTheTurnedDeckCard) {
    MoveTable& table = Offer("KillBubble2", {"(x + (a + b)) = 2*(c + 1)", "", "()"});
    equation::Card* deckCard = table.CardAt("deck:()");
    const engine::Vector2 deckPlace = table.At("deck:()");

    table.Drag(deckPlace, "a");
    ExpectResult("(x + (a + b)) = 2*(c + 1)");

    deckCard->Turn();
    // The bracket around c is a factor of 2, so it stays; on a, only the inner bracket opens.
    table.Drag(deckPlace, "c");
    table.Drag(deckPlace, "a");
    ExpectResult("(x + a + b) = 2*(c + 1)");
    EXPECT_EQ(deckCard->m_WG2.Center(), deckPlace);
}

}  // namespace
}  // namespace test
