/*
 * Three solvers drive an equation towards x = something through the steps of one SolvingLine. A
 * cycle first reshapes the line (degree, rules, denominators, isolating x), then peels x free and
 * factorises or gathers, and the result of this second half decides whether another cycle follows.
 * Cycles also end at a fixed count or once the line has grown too large. Two of the solvers skip
 * steps and rules according to the switches and leave their result in the line, while the third
 * takes no switches and hands back the side that faces x.
 */
#include "leveltools/editor/SolverPipelines.h"

#include "equation/cards/Cards.h"
#include "equation/checker/FuncVerification.h"
#include "leveltools/editor/SolvingLine.h"

namespace leveltools {

using namespace equation;
using namespace equation::FuncVerification;
using Freeing = SolvingLine::Freeing;
using Switch = SolverSwitches;

namespace {

constexpr const char* kComplaint = "Solver failed solving eqt ";

// Rules and switches are matched by position alone, so both lists must keep the same order. With
// m_RulesSimplify[1] off, the second rule, TrySimplifyXDivX, drops out and the others keep their
// order.
std::vector<SolvingLine::EqtFunction> Chosen(std::vector<SolvingLine::EqtFunction> rules, const Switch& switches) {
    std::size_t rule = 0;
    // The count is captured by reference, so it goes on correctly even if the algorithm copies the
    // predicate.
    std::erase_if(rules, [&](auto) { return !switches.m_RulesSimplify[rule++]; });
    return rules;
}

}  // namespace

// Only seven rules are passed, so the eighth switch is not read here. Brackets can still go,
// through GatherX and Unwrap.
void TestSolverEqt(CardLine* line, const SolverSwitches& switches) {
    constexpr int kMostCycles = 100;
    const auto& steps = switches.m_Steps;
    SolvingLine solving{line, Chosen(SolvingLine::AllRules(), switches), kComplaint};

    bool changed = true;
    for (int cycle = 0; changed && cycle < kMostCycles && !solving.HasGrownTooLarge(); ++cycle) {
        if (steps[Switch::IsQuadratic]) {
            solving.LowerDegree();
            solving.Tidy();
        }
        // This has no switch of its own. It waits while each x stands below a bar, which is for
        // ClearDenominators to resolve first.
        if (!line->AllXAreDeno()) solving.GatherX();
        solving.ApplyLEqtFunc();
        if (steps[Switch::AllXDeno]) {
            solving.ClearDenominators();
            solving.Simplify();
        }
        if (steps[Switch::ApplyEqtFunc]) solving.ApplyLEqtFunc();
        if (steps[Switch::IsolateX]) {
            solving.Simplify();
            IsolateX(line);
            solving.Simplify();
        }
        if (steps[Switch::DoAllSimp]) {
            solving.ApplyLEqtFunc();
            solving.Simplify();
        }

        // What the steps above did does not count as progress. Only a change from here on earns
        // another cycle.
        changed = false;
        if (steps[Switch::FreeX]) {
            solving.ApplyLEqtFunc();
            const Freeing freeing = solving.FreeX();
            if (freeing == Freeing::Endless) return;
            // Unwrap stands first because || would skip it after a successful freeing.
            changed = solving.Unwrap() || freeing == Freeing::Freed;
        }
        if (steps[Switch::Factorise]) {
            // With |= each of these runs whatever the one before it answered, which || would not
            // do.
            changed |= PutAllXOnSameSide(line);
            changed |= solving.ApplyLEqtFunc();
            changed |= TryFactorise(line);
        }
        // Multiplying out is tried only when the cycle has changed nothing so far, and moving x
        // across only when that fails too.
        changed = changed || TryDevelop(line) || (steps[Switch::AllXOnSameSide] && PutAllXOnSameSide(line));
        // Turning the box is not itself counted. A further cycle follows only if the rules below
        // then find something to do.
        if (!changed) solving.TurnOnlyBox();
        solving.Simplify();
        changed |= solving.ApplyLEqtFunc();
        if (!steps[Switch::Loop]) return;
    }
}

// TrySimplifyBracket is appended last to line up with the eighth switch, so here "Bracket" does
// have an effect.
void TestRuleApply(CardLine* line, const SolverSwitches& switches) {
    constexpr int kMostCycles = 10;
    const auto& steps = switches.m_Steps;
    std::vector<SolvingLine::EqtFunction> rules = SolvingLine::AllRules();
    rules.push_back(TrySimplifyBracket);
    SolvingLine solving{line, Chosen(std::move(rules), switches), kComplaint};

    bool changed = true;
    for (int cycle = 0; changed && cycle < kMostCycles && !solving.HasGrownTooLarge(); ++cycle) {
        if (steps[Switch::IsQuadratic]) solving.LowerDegree();
        solving.ApplyLEqtFunc();
        // XCardOf answers null for a line without x, hence the test before x is used as a factor.
        // The x cards are gathered on one side before both sides are multiplied.
        if (const Card* x = XCardOf(line); x && steps[Switch::AllXDeno] && line->AllXAreDeno()) {
            PutAllXOnSameSide(line);
            solving.ApplyLEqtFunc();
            line->ApplyMult(x);
            solving.Simplify();
        }
        if (steps[Switch::ApplyEqtFunc]) solving.ApplyLEqtFunc();
        if (steps[Switch::IsolateX]) IsolateX(line);
        if (steps[Switch::DoAllSimp]) solving.Simplify();

        changed = false;
        if (steps[Switch::FreeX]) {
            solving.ApplyLEqtFunc();
            changed = FreeX(line);
            if (changed) {
                solving.Simplify();
                // If the rules find nothing to do after x was freed, the run ends here, even with
                // Loop on.
                if (!solving.ApplyLEqtFunc()) return;
            }
        }
        if (steps[Switch::AllXOnSameSide]) changed |= PutAllXOnSameSide(line);
        if (steps[Switch::Factorise]) {
            solving.ApplyLEqtFunc();
            changed |= TryFactorise(line);
        }
        if (!steps[Switch::Loop]) return;
    }
}

// Gives null in three cases: peeling x never ends, the line grows too large, or 100 cycles pass
// without coming to rest.
Card* SolveForTest(CardLine* line) {
    constexpr int kMostCycles = 100;
    SolvingLine solving{line, SolvingLine::AllRules(), "Failed solving equation : "};

    for (int cycle = 0; cycle < kMostCycles && !solving.HasGrownTooLarge(); ++cycle) {
        solving.LowerDegree();
        solving.Tidy();
        if (!line->AllXAreDeno()) solving.GatherX();
        solving.ApplyLEqtFunc();
        solving.ClearDenominators();
        solving.Tidy();
        IsolateX(line);
        solving.Tidy();
        solving.ApplyLEqtFunc();

        const Freeing freeing = solving.FreeX();
        if (freeing == Freeing::Endless) return nullptr;
        bool changed = solving.Unwrap() || freeing == Freeing::Freed;
        changed |= PutAllXOnSameSide(line);
        changed |= solving.ApplyLEqtFunc();
        changed |= TryFactorise(line);
        changed = changed || TryDevelop(line) || PutAllXOnSameSide(line);
        if (!changed) solving.TurnOnlyBox();
        solving.Simplify();
        // The rules are asked first so that they run even when the cycle has already changed
        // something. Only a line at rest gets past this point.
        if (solving.ApplyLEqtFunc() || changed) continue;

        const auto [left, right] = line->Sides();
        const auto boxesOn = [](Card* side) { return side->CountCard(X_CARD(), LookInCpx::No); };
        // The side with fewer boxes is the answer. For x = 4 the left has one and the right none,
        // so the right is returned; for 4 = x, or on a tie, it is the left.
        return boxesOn(right) < boxesOn(left) ? right : left;
    }
    return nullptr;
}

}  // namespace leveltools
