/*
 * Runs the two solving pipelines on equations given as text and checks what they leave of the
 * line. Fixed cases pin how far each pipeline gets and what a switch takes out. Random equations,
 * under random switches, are then held against a solution computed exactly beforehand. A pipeline
 * changes its line in place, so a new line is made from the text for each run.
 */
#include "leveltools/editor/SolverPipelines.h"

#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "engine/support/TestBench.h"
#include "equation/cards/CardLine.h"
#include "equation/checker/FuncVerification.h"
#include "equation/support/CardTest.h"
#include "equation/support/Oracle.h"
#include "equation/support/RandomEquations.h"

namespace leveltools {
namespace {

using namespace equation;
using namespace test;

class SolverPipelines : public CardTest {
protected:
    // The flag is static, so each test sets it instead of relying on what ran before.
    SolverPipelines() { FuncVerification::m_ShowSolverDebugInfo = false; }

    template <class Pipeline>
    static std::string After(Pipeline solve, const char* text, const SolverSwitches& switches = {}) {
        CardLine* line = MakeLine(text);
        solve(line, switches);
        return line->Print();
    }

    TestBench m_Bench;
};

TEST_F(SolverPipelines, TheEditorsTwoGoDifferentlyFar) {
    struct Case {
        const char* given;
        const char* present;
        const char* older;
    };
    // Key prints as x, C1 as a and N3 as 3, and a semicolon parts the terms of a sum. For -x = 3
    // the older pipeline stops, while the present one moves the sign to get x=-3. In the last row
    // 2*(1 + 1/x) = 3 gives 1/x = 1/2, so x = 2; the older one ends with a product equal to 0,
    // which 2 also solves.
    const Case cases[]{
        {"Key; C1 = C2; C1", "x=b", "x=b"},
        {"-Key = N3", "x=-3", "-x=3"},
        {"mult(N2;add(Key;N1)) = N8", "x=(8/2)+-1", "x=(8/2)+-1"},
        {"div(N6;Key) = N2", "x=(6/2)", "-x=(-6/2)"},
        {"mult(N2;add(N1;div(N1;Key))) = N3", "x=2", "(x*((2*(1+(1/x)))+-3))=0"},
    };
    for (const auto& [given, present, older] : cases) {
        EXPECT_EQ(After(TestSolverEqt, given), present) << given;
        EXPECT_EQ(After(TestRuleApply, given), older) << given;
    }
}

TEST_F(SolverPipelines, ASwitchTakesItsPartOut) {
    SolverSwitches noSums;
    // The bare index 5 holds only while the rules keep their order, so the next line checks the
    // name at that place.
    noSums.m_RulesSimplify[5] = false;
    EXPECT_STREQ(SolverSwitches::m_RuleName[5], "NAddN");
    EXPECT_EQ(After(TestSolverEqt, "Key; N2 = N5", noSums), "x=5+-2");

    // Gathering and multiplying out have no switch.
    SolverSwitches nothing;
    nothing.m_RulesSimplify.fill(false);
    nothing.m_Steps.fill(false);
    // The present pipeline multiplies out even now, but 1*2 stays as it is; the older one leaves
    // the line alone.
    EXPECT_EQ(After(TestSolverEqt, "mult(N2;add(Key;N1)) = N8", nothing), "(x*2)+(1*2)=8");
    EXPECT_EQ(After(TestRuleApply, "mult(N2;add(Key;N1)) = N8", nothing), "(2*(x+1))=8");
}

TEST_F(SolverPipelines, KeepTheSolutionWhateverIsSwitchedOn) {
    // Fixed seeds make a failure repeatable, and the second argument runs through 1, 2, 3, 1, 2,
    // 3.
    for (std::uint32_t seed = 0; seed < 6; ++seed) {
        RandomEquations random{seed, 1 + static_cast<int>(seed) % 3};
        for (int i = 0; i < 100; ++i) {
            // Cards of the last round are given up here, so nothing may point to them afterwards;
            // the text and the solution are values of their own.
            m_Arena.Clear();
            const std::string text = random.Line();
            const std::optional<Exact> solution = ExactSolution(MakeLine(text));
            if (!solution) continue;
            SolverSwitches switches;
            // Each switch stays on about four times in five, so most of the solver still works
            // while the mixes vary.
            for (bool& rule : switches.m_RulesSimplify) rule = random.Below(5) > 0;
            for (bool& step : switches.m_Steps) step = random.Below(5) > 0;
            for (const auto solve : {TestSolverEqt, TestRuleApply}) {
                CardLine* line = MakeLine(text);
                try {
                    solve(line, switches);
                } catch (const engine::InvalidOperationError&) {
                    continue;  // a number has grown too large
                }
                // The links are checked apart from the solution, since a line could still have the
                // right value with its cards wrongly joined.
                EXPECT_TRUE(IsWellLinked(line->m_LeftSide) && IsWellLinked(line->m_RightSide)) << text;
                EXPECT_TRUE(IsSolvedBy(line, *solution)) << text << " -> " << line->Print();
            }
        }
    }
}

}  // namespace
}  // namespace leveltools
