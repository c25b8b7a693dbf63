/*
 * Tests the equation solver at three scales: single rewriting steps, whole solutions and thousands
 * of random lines. Steps and Solve edit the line in place, so the exact arithmetic that serves as
 * referee reads the line before they run. Solve reports an outcome together with a side: Solved,
 * NoX when x drops out, or GaveUp when it cannot decide. Giving up is acceptable on hard lines,
 * whereas a wrong answer is not.
 */
#include <gmock/gmock.h>

#include "engine/support/TestBench.h"
#include "equation/cards/CardLine.h"
#include "equation/checker/FuncVerification.h"
#include "equation/checker/VerificationManager.h"
#include "equation/support/CardTest.h"
#include "equation/support/Oracle.h"
#include "equation/support/RandomEquations.h"

namespace equation {
namespace {

using namespace test;
using namespace FuncVerification;
using Outcome = VerificationManager::Outcome;

class Solver : public CardTest {
protected:
    // The trace is switched off for each new test; the one test about it turns it on itself.
    Solver() { m_ShowSolverDebugInfo = false; }

    TestBench m_Bench;
};

// A single rewriting step with the line before and after it. The step returns whether it changed
// anything.
struct Step {
    VerificationManager::EqtFunction run;
    const char* before;
    const char* after;  // none: the step must leave the line alone
};

TEST_F(Solver, EachStepDoesItsOneThing) {
    // Expected texts show the result of one step, still untidied. PutAllXOnSameSide turns x + 2 =
    // 5 into x = 5 + 2 * -1 and leaves the product to a later step. TrySimplifyNXAddNX joins 3x
    // and -7x to -4x and leaves an empty bracket behind. TrySimplifyKill0 does not touch a
    // fraction with a zero divisor, since it has no value.
    const Step steps[]{
        {TrySimplifyKill1, "mult(N2;Key;-N1)", "mult(-N2;Key)"},
        {TrySimplifyKill1, "div(Key;-N1); C1", "C1; -Key"},
        {TrySimplifyKill1, "div(C1;mult(-N1;C2))", "div(C1;-C2)"},
        {TrySimplifyKill1, "div(N1;C1)", nullptr},
        {TrySimplifyXDivX, "div(mult(N3;Key);-N3)", "mult(Key;-N1)"},
        {TrySimplifyXDivX, "div(add(C1;C2);add(C2;C1))", "N1"},
        {TrySimplifyNXAddNX, "mult(N3;Key); add(mult(-Key;N7))", "add(); mult(-N4;Key)"},
        {TrySimplifyNXAddNX, "div(-N3;C1); div(N2;C1)", "mult(-N1;div(N1;C1))"},
        {TrySimplifyNXAddNX, "mult(N3;Key); mult(N4;C1)", nullptr},
        {TrySimplifyNmultN, "mult(N25;N4) = div(mult(N2;N3);N4)", "N100 = div(N6;N4)"},
        {TrySimplifyNmultN, "mult(N2;N3;Key)", nullptr},
        {TrySimplifyXminX, "C11; Key; C11; -Key", "mult(C11;N2)"},
        {TrySimplifyXminX, "C1; -C1L", nullptr},
        {TrySimplifyNAddN, "N5; mult(Key;add(N1;N2)); -N2", "mult(Key;add(N3)); N3"},
        {TrySimplifyKill0, "N2; N0 = mult(N0;Key;N0)", "N2 = N0"},
        {TrySimplifyKill0, "C1; mult(C2;add(N0))", "C1; mult(C2;N0)"},
        {TrySimplifyKill0, "div(C1;N0); div(N0;N0) = N0", nullptr},
        {PutAllXOnSameSide, "Key; N2 = N5", "Key = N5; mult(N2;-N1)"},
        {PutAllXOnSameSide, "N0 = mult(N2;Key)", "mult(N2;Key;-N1) = mult(N0;-N1)"},
        {TryFactorise, "mult(N2;KeyL); C1L; -KeyL", "C1L; mult(KeyL;add(mult(N2;N1);-N1))"},
        {TryFactorise, "div(C1;Key); mult(C2;Key)", nullptr},
        {TryDevelop, "div(mult(N2;add(Key;N3));C1)", "add(div(mult(Key;N2);C1);div(mult(N3;N2);C1))"},
        {TrySimplifyBracket, "add(C1;add(C2);C3) = mult(C1;add(C2))", "add(C1;C3;C2) = mult(C1;add(C2))"},
        {IsolateX, "N5 = C1; Key", "N5; mult(C1;-N1) = Key"},
        {IsolateX, "Key; C1 = Key", nullptr},
        {FreeX, "mult(N3;Key) = N6", "div(mult(N3;Key);N3) = div(N6;N3)"},
        {FreeX, "div(N1;Key) = N2", "div(mult(N1;Key);Key) = mult(N2;Key)"},
        {FreeX, "mult(add(C1;N1);Key) = N2", "mult(Key;cpx(add(C1;N1))) = N2"},
        {ExploseAllCreateCard, "mult(Key;cpx(add(C1;N1)))", "mult(Key;add(C1;N1))"},
    };
    for (const auto& [run, before, after] : steps) {
        CardLine* line = MakeLine(before);
        const Formula value = ExactValue(line);
        EXPECT_EQ(run(line), after != nullptr) << before;
        EXPECT_TRUE(IsWellLinked(line)) << before;
        // A step may rearrange the line as it likes, but the exact root must stay the same,
        // including the case of no root.
        EXPECT_EQ(ExactSolution(line), value.Root()) << before;
        EXPECT_EQ(LineText(line), after ? after : before);
    }
}

// The side alone does not tell how solving went: x + 1 = x + 2, where x drops out, gives N0, and x
// * x = 4 gives an empty side. After division by x the root 0 is not reported, so x * x = 4 * x
// answers 4.
TEST_F(Solver, AnswersInCardsAndKeepsTheLetters) {
    const std::pair<const char*, const char*> cases[]{
        {"Key; N2 = N5", "N3"},
        {"-Key = N3", "-N3"},
        {"mult(N2;Key) = N3", "div(N3;N2)"},
        {"KeyL; C1L = C2L", "C2L; -C1L"},
        {"div(KeyT;N25T) = N4T", "N100"},
        {"Key = N4; add(-C2;C2)", "N4"},
        {"-add(Key;N1) = -mult(N2;N3)", "N5"},
        {"mult(add(C1;N1);Key) = N2", "div(N2;add(C1;N1))"},
        {"mult(KeyL;KeyL) = mult(N4;KeyL)", "N4"},
        {"mult(add(Key;N2);Key) = mult(N5;Key)", "N3"},
        {"mult(add(Key;N1);add(Key;N2)) = mult(Key;Key); N2", "N0"},
        {"Key; KeyL = mult(N2;C1)", "C1"},
        {"Key; N1 = Key; N2", "N0"},
        {"mult(Key;Key) = N4", ""},
    };
    for (const auto& [text, solution] : cases) {
        EXPECT_EQ(SideText(VerificationManager::EquationSolver(MakeLine(text))), solution) << text;
    }
}

// NoX says nothing about truth: 3 = 5 and x = x both give it. Hidden zero divisors such as
// add(N2;-N2) lead to GaveUp, and so does x squared on both sides. Eleven factors of 99 make about
// 9 * 10^21, more than a 64-bit integer holds.
TEST_F(Solver, TellsALineWithoutXFromOneThatDefeatsIt) {
    const std::pair<const char*, Outcome> cases[]{
        {"N3 = N5", Outcome::NoX},
        {"Key = Key", Outcome::NoX},
        {"div(Key;N2); div(Key;N2); -Key = N1", Outcome::NoX},
        {"mult(Key;add(C1;-C1)) = N3", Outcome::NoX},
        {"Key = div(N3;add(N2;-N2))", Outcome::GaveUp},
        {"Key = div(N1;add(div(N1;add(C1;-C1))))", Outcome::GaveUp},
        {"div(add(C1;-C1);Key) = N3", Outcome::GaveUp},
        {"mult(Key;Key); N1 = mult(Key;Key)", Outcome::GaveUp},
        {"mult(Key;Key) = mult(Key;Key)", Outcome::GaveUp},
        {"Key = mult(N99;N99;N99;N99;N99;N99;N99;N99;N99;N99;N99)", Outcome::GaveUp},
    };
    for (const auto& [text, outcome] : cases)
        EXPECT_EQ(VerificationManager::Solve(MakeLine(text)).outcome, outcome) << text;
}

// Tidying 1 / (3 / 0) gives 0 / 3, which looks like a plain 0 although 3 / 0 has no value. With
// Key as the divisor, x = x / 3 suggests x = 0, the very value for which 3 / x is undefined.
TEST_F(Solver, SeesAZeroThatTidyingUpWouldLiftAboveTheBar) {
    for (const char* divisor : {"div(N3;N0)", "div(N3;Key)"}) {
        CardLine* line = MakeLine("Key = N1");
        line->RightSideGroupAdd()->ApplyDiv(MakeTerm(divisor));
        EXPECT_EQ(VerificationManager::Solve(line).outcome, Outcome::GaveUp) << divisor;
    }
}

TEST_F(Solver, StopsMultiplyingOutBeforeTheLineExplodes) {
    std::string brackets;
    // Multiplied out in full, this would be 2 * 3^20 terms, about 7 billion.
    for (int i = 0; i < 20; ++i) brackets += ";add(C1;C2;C3)";
    CardLine* line = MakeLine("mult(add(Key;N1)" + brackets + "); Key = N1");
    const std::optional<Exact> solution = ExactSolution(line);
    const auto found = VerificationManager::Solve(line);
    EXPECT_TRUE(found.outcome == Outcome::GaveUp || ExactValue(found.side).Constant() == solution);
    // The bound on cards is the real point: the solver may give up or find the exact root, but it
    // has to do so with little memory.
    EXPECT_LT(m_Arena.CardCount(), 50'000u);
}

TEST_F(Solver, LeavesATraceForTheLevelTools) {
    m_ShowSolverDebugInfo = true;
    VerificationManager::Solve(MakeLine("Key; N2 = N5"));
    std::vector<std::string> trace;
    for (const CardLine* line : m_LEqt) trace.push_back(line->Print());
    // One entry per state of the line: after moving the 2 across, after multiplying, and after
    // adding.
    EXPECT_THAT(trace, testing::ElementsAre("x=5+(2*-1)", "x=5+-2", "x=3"));
    EXPECT_THAT(m_Bench.Logs(), testing::Contains(testing::Field(&engine::LogEntry::message, "NAddN process : ")));
}

class RandomSolves : public Solver, public testing::WithParamInterface<int> {};

TEST_P(RandomSolves, FindWhatExactArithmeticFinds) {
    // The parameter is the seed, so a failing run can be repeated. The second argument cycles
    // through 1, 2 and 3.
    RandomEquations random{static_cast<std::uint32_t>(GetParam()), 1 + GetParam() % 3};
    // Only lines with an exact root count towards the 2000, so the number of lines tried is
    // higher. The loop ends at the first failure, keeping the report short.
    for (int solved = 0; solved < 2000 && !HasFailure();) {
        // Drops the cards of the previous round; no card pointer may be kept from one round to the
        // next.
        m_Arena.Clear();
        const std::string text = random.Line();
        CardLine* line = MakeLine(text);
        const Formula difference = ExactValue(line);

        const auto [outcome, side] = VerificationManager::Solve(line);
        EXPECT_TRUE(IsWellLinked(line)) << text;
        if (const auto solution = difference.Root()) {
            ASSERT_EQ(outcome, Outcome::Solved) << text;
            EXPECT_EQ(ExactValue(side).Constant(), solution) << text;
            ++solved;
        } else {
            // Without a single root, giving up is fine, but NoX may be claimed only if the
            // difference of the sides is defined, that is, without a zero divisor.
            EXPECT_TRUE(outcome == Outcome::GaveUp || (outcome == Outcome::NoX && difference.IsDefined())) << text;
        }
    }
}

// The upper end is excluded, so the seeds are 0 to 5.
INSTANTIATE_TEST_SUITE_P(Seed, RandomSolves, testing::Range(0, 6));

}  // namespace
}  // namespace equation
