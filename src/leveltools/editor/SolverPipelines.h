#pragma once

#include <array>
#include <string>

#include "equation/cards/CardFwd.h"

namespace leveltools {

// What a designer lets the solver do. Everything, to begin with.
struct SolverSwitches {
    enum Step {
        IsQuadratic,
        AllXDeno,
        ApplyEqtFunc,
        IsolateX,
        DoAllSimp,
        FreeX,
        AllXOnSameSide,
        Factorise,
        Loop,
    };

    static constexpr std::array m_RuleName{"Kill1", "XDivX", "NXAddNX", "NMultN", "XminX", "NAddN", "Kill0", "Bracket"};
    static constexpr std::array m_StepName{"IsQuadratic", "AllXDeno",       "ApplyEqtFunc", "IsolateX", "DoAllSimp",
                                           "FreeX",       "AllXOnSameSide", "Factorise",    "Loop"};

    std::array<bool, m_RuleName.size()> m_RulesSimplify{true, true, true, true, true, true, true, true};
    std::array<bool, m_StepName.size()> m_Steps{true, true, true, true, true, true, true, true, true};
};

// All three rewrite the line in place, in the current arena. A number that grows too large raises an error.

// The level editor's. It leaves the rule "Bracket" alone.
void TestSolverEqt(equation::CardLine* line, const SolverSwitches& switches);
// The older editor's, which stops earlier and never multiplies out.
void TestRuleApply(equation::CardLine* line, const SolverSwitches& switches);
// The level test's, with everything on. Answers what the box is worth; none when the line defeats it.
equation::Card* SolveForTest(equation::CardLine* line);

}  // namespace leveltools
