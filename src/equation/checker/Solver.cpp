// The order in which the solver takes its steps, and when it stops.

#include <algorithm>
#include <array>
#include <exception>

#include "engine/core/Log.h"
#include "equation/algebra/CardFunc.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/checker/FuncVerification.h"
#include "equation/checker/SampleValue.h"
#include "equation/checker/SolverTools.h"
#include "equation/checker/VerificationManager.h"

namespace equation {
namespace {

using namespace FuncVerification;
using Outcome = VerificationManager::Outcome;
using Solution = VerificationManager::Solution;

constexpr int kMostCycles = 99;
constexpr int kMostPassIterations = 50;
constexpr int kMostFreeingRepeats = 29;
// Keeps a hopeless solve within a frame. A line that fills the board needs about a thousand.
constexpr std::size_t kMostNewCards = 4000;

constexpr std::array kRules{TrySimplifyKill1, TrySimplifyXDivX, TrySimplifyNXAddNX, TrySimplifyNmultN,
                            TrySimplifyXminX, TrySimplifyNAddN, TrySimplifyKill0};

bool IsDenominatorInBracket(Card* part) {
    return part->IsDeno() && part->GetParent<CardGroupAdd>() != part->GetBoardParent();
}

// One solve. It rewrites the line in cycles, until a whole cycle brings no progress.
class Solver {
public:
    explicit Solver(CardLine* line) : m_Line(line) {}

    Solution Run() {
        // A 0 below a bar could cancel or move above it on the way, so the line is tested as it was given.
        const CardLine* given = m_Line->Clone();
        if (!IsDefined(given, nullptr)) return {};
        Clean();
        PrepareLine(m_Line);
        const Solution solution = RunCycles();
        if (solution.outcome == Outcome::NoX && m_DividedBy) return RecoverZero(given);
        // Multiplying by x has made x = 0 a solution of 0 / x = 3.
        return solution.side && !IsDefined(given, solution.side) ? Solution{} : solution;
    }

private:
    static bool IsDefined(const CardLine* line, const Card* x) {
        return SampleValue::IsFinite(line->m_LeftSide, x) && SampleValue::IsFinite(line->m_RightSide, x);
    }

    static bool Holds(const CardLine* line, const Card* x) {
        return SampleValue::Compare(line->m_LeftSide, line->m_RightSide, x) == Card::ComparedAbsoluteValue::SameSign;
    }

    // Dividing x x + x = x x by x has thrown its solution 0 away, and left 1 = 0: so there is no other.
    Solution RecoverZero(const CardLine* given) {
        Card* zero = solver::Number(0);
        if (Holds(m_Line, nullptr) || !Holds(given, zero)) return {};
        const auto [left, right] = m_Line->Sides();
        left->Clear();
        left->Add(m_DividedBy->Clone());
        right->Clear();
        right->Add(zero);
        return {Outcome::Solved, right};
    }

    Solution RunCycles() {
        const CardArena& arena = CardArena::Current();
        const std::size_t cardLimit = arena.CardCount() + kMostNewCards;
        for (int cycle = 0; cycle < kMostCycles && arena.CardCount() < cardLimit; ++cycle) {
            const bool progress = RunCycle();
            if (m_Line->CountCard(X_CARD(), LookInCpx::Yes) == 0) return {Outcome::NoX};
            if (m_IsStuck) return {};
            if (!progress) break;
        }
        return Result();
    }

    bool RunCycle() {
        LowerDegree();
        if (!m_Line->AllXAreDeno()) GatherX();
        Pass();
        ClearDenominators();
        Tidy();
        IsolateX(m_Line);
        Tidy();

        bool progress = FreeXFromFactors();
        progress |= Unwrap();
        progress |= PutAllXOnSameSide(m_Line);
        progress |= Pass();
        progress |= TryFactorise(m_Line);
        progress = progress || TryDevelop(m_Line) || PutAllXOnSameSide(m_Line);
        if (!progress) TurnXFaceUp();
        Clean();
        return Pass() || progress;
    }

    void Clean() { CardFunc::DoAllSimplificationRecursiv(m_Line); }
    bool Pass() { return VerificationManager::ApplyLEqtFunc(m_Line, kRules); }

    void Tidy() {
        Clean();
        Pass();
        Clean();
    }

    bool RemoveBrackets() {
        bool changed = false;
        while (TrySimplifyBracket(m_Line)) changed = true;
        return changed;
    }

    void MultiplyOut() {
        RemoveBrackets();
        Clean();
        TryDevelop(m_Line);
        Clean();
        RemoveBrackets();
    }

    void LowerDegree() {
        if (const Card* x = XCardOf(m_Line)) {
            const int power = m_Line->IsQuadratic(x);
            if (power < 0) m_Line->ApplyMult(x);
            if (power > 0) {
                m_Line->ApplyDiv(x);
                m_DividedBy = x;
            }
        }
        Tidy();
    }

    // Brings every x to the left, as one factor where that is possible, and out of its brackets.
    void GatherX() {
        PutAllXOnSameSide(m_Line);
        Pass();
        while (TryFactorise(m_Line)) Pass();
        Tidy();
        LowerDegree();
        if (!FreeXWithDev(m_Line)) return;
        MultiplyOut();
        // Only now does x (x - 3) show its power, and the end of the cycle would factorise it away again.
        LowerDegree();
    }

    void ClearDenominators() {
        // Multiplying doesn't reach into the bracket of 2 (1 + 1/x): the line would only grow, cycle after cycle.
        if (std::ranges::any_of(GetAllXDen(m_Line), IsDenominatorInBracket)) MultiplyOut();

        for (const Card* part : GetAllXDen(m_Line)) {
            // Multiplying by an earlier one may have cancelled it.
            if (!part->IsDeno() || !m_Line->ContainCardRecurs(part)) continue;
            m_Line->ApplyMult(part);
            Tidy();
        }
    }

    bool FreeXFromFactors() {
        if (!FreeX(m_Line)) return false;
        for (int repeat = 0; repeat < kMostFreeingRepeats; ++repeat) {
            Clean();
            Pass();
            if (!FreeX(m_Line)) return true;
        }
        m_IsStuck = true;
        return true;
    }

    // Opens created cards and brackets. A created card may hold an x, so opening one is progress too.
    bool Unwrap() {
        const bool opened = ExploseAllCreateCard(m_Line);
        Pass();
        Clean();
        UpdateBracket(m_Line);
        const bool dissolved = RemoveBrackets();
        Clean();
        return opened || dissolved;
    }

    void TurnXFaceUp() {
        const CardList boxes = XCardsOf(m_Line);
        if (boxes.size() == 1 && !boxes.front()->m_IsRecto) m_Line->ApplyMult(solver::Number(-1));
    }

    // The cycles may also end on a line that isn't solved: x x = 4, say.
    Solution Result() const {
        const CardList boxes = m_Line->ListCard(X_CARD(), LookInCpx::Yes);
        const auto [left, right] = m_Line->Sides();
        const bool standsAlone = boxes.size() == 1 && left->Count() == 1 && left->Get(0) == boxes.front();
        if (!standsAlone || !boxes.front()->m_IsRecto || !SampleValue::IsFinite(right)) return {};
        return {Outcome::Solved, right};
    }

    CardLine* m_Line;
    bool m_IsStuck = false;
    const Card* m_DividedBy = nullptr;  // the box, once the line has been divided by it
};

}  // namespace

bool VerificationManager::ApplyLEqtFunc(CardLine* line, std::span<const EqtFunction> rules) {
    int iterations = 0;
    for (; iterations < kMostPassIterations; ++iterations) {
        bool changed = false;
        for (const EqtFunction rule : rules) changed |= rule(line);
        if (!changed) break;
    }
    return iterations > 0;
}

Solution VerificationManager::Solve(CardLine* line) {
    std::string reason;
    try {
        const Solution solution = Solver{line}.Run();
        if (solution.outcome != Outcome::GaveUp) return solution;
    } catch (const std::exception& error) {
        reason = std::string{": "} + error.what();
    }
    // No error of the program's: a player may well write a line that has no solution.
    engine::Log::Info("Error can not slove -> " + line->Print() + reason);
    return {};
}

CardGroupAdd* VerificationManager::EquationSolver(CardLine* line) {
    const Solution solution = Solve(line);
    if (solution.outcome == Outcome::Solved) return solution.side;
    auto* sum = MakeCard<CardGroupAdd>();
    if (solution.outcome == Outcome::NoX) sum->Add(solver::Number(0));
    return sum;
}

}  // namespace equation
