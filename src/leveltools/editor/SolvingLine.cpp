/*
 * Wraps one equation line and offers the rewriting steps from which the solvers build their
 * cycles. Most steps alternate the structural clean-up with runs of the chosen rules, because each
 * can open work for the other. Loops are bounded by a count of passes or layers, by the number of
 * cards in the arena, or by running out of work. The line is prepared once on construction, before
 * a step can touch it.
 */
#include "leveltools/editor/SolvingLine.h"

#include <fmt/format.h>

#include <utility>

#include "engine/core/Log.h"
#include "equation/algebra/CardFunc.h"
#include "equation/cards/CardHost.h"
#include "equation/cards/Cards.h"
#include "equation/checker/FuncVerification.h"

namespace leveltools {

using namespace equation;
using namespace equation::FuncVerification;

namespace {

constexpr int kMostPasses = 50;
// A line that fills the board needs about a thousand.
constexpr std::size_t kMostNewCards = 5000;

}  // namespace

// The list is built on the first call and then shared. Its order is also that of the switches, so
// a rule moved here would answer to another switch.
const std::vector<SolvingLine::EqtFunction>& SolvingLine::AllRules() {
    static const std::vector<EqtFunction> rules{TrySimplifyKill1,  TrySimplifyXDivX, TrySimplifyNXAddNX,
                                                TrySimplifyNmultN, TrySimplifyXminX, TrySimplifyNAddN,
                                                TrySimplifyKill0};
    return rules;
}

// The limit counts from what the arena already holds: with 1200 cards there at the start, the line
// has grown too large above 6200. The arena must therefore stay the current one while this object
// is in use.
SolvingLine::SolvingLine(CardLine* line, std::vector<EqtFunction> rules, std::string_view complaint)
    : m_Line(line),
      m_Rules(std::move(rules)),
      m_Complaint(complaint),
      m_MostCards(CardArena::Current().CardCount() + kMostNewCards) {
    PrepareLine(line);
}

bool SolvingLine::HasGrownTooLarge() const {
    return CardArena::Current().CardCount() > m_MostCards;
}

// If passes 0 and 1 change something and pass 2 does not, the answer is true; if pass 0 already
// finds nothing, it is false. A line still changing after 50 passes is logged and counts as
// changed.
bool SolvingLine::ApplyLEqtFunc() {
    for (int pass = 0; pass < kMostPasses; ++pass) {
        bool changed = false;
        for (const EqtFunction rule : m_Rules) changed |= rule(m_Line);
        if (!changed) return pass > 0;
    }
    engine::Log::Info(fmt::format("{}{}", m_Complaint, m_Line->Print()));
    return true;
}

void SolvingLine::Simplify() {
    CardFunc::DoAllSimplificationRecursiv(m_Line);
}

void SolvingLine::Tidy() {
    Simplify();
    ApplyLEqtFunc();
    Simplify();
}

// The sign of IsQuadratic picks the direction: negative multiplies by x, positive divides by it,
// and zero or a line without x changes nothing. One call applies x once.
void SolvingLine::LowerDegree() {
    const Card* x = XCardOf(m_Line);
    const int power = x ? m_Line->IsQuadratic(x) : 0;
    if (power < 0) m_Line->ApplyMult(x);
    if (power > 0) m_Line->ApplyDiv(x);
}

void SolvingLine::GatherX() {
    PutAllXOnSameSide(m_Line);
    ApplyLEqtFunc();
    while (!HasGrownTooLarge() && TryFactorise(m_Line)) ApplyLEqtFunc();
    Tidy();
    LowerDegree();
    Tidy();
    // The brackets are opened only if this step changed the line; otherwise the gathered form
    // stays.
    if (!FreeXWithDev(m_Line)) return;
    RemoveBrackets();
    Simplify();
    TryDevelop(m_Line);
    Simplify();
    RemoveBrackets();
}

// The parts are collected before the first multiplication, so each is checked again before its
// turn. Tidying after each one lets cancelled parts disappear before that check.
void SolvingLine::ClearDenominators() {
    for (const Card* part : GetAllXDen(m_Line)) {
        // Multiplying by an earlier one may have cancelled it.
        if (!part->IsDeno() || !m_Line->ContainCardRecurs(part)) continue;
        m_Line->ApplyMult(part);
        Tidy();
    }
}

// Nothing means that the first attempt failed. Freed means that a later attempt found no more to
// peel, and Endless that 30 layers or the card limit were reached first. The namespace is spelled
// out because this method hides the function of the same name.
SolvingLine::Freeing SolvingLine::FreeX() {
    constexpr int kMostLayers = 30;
    if (!FuncVerification::FreeX(m_Line)) return Freeing::Nothing;
    for (int layer = 0; layer < kMostLayers && !HasGrownTooLarge(); ++layer) {
        Simplify();
        ApplyLEqtFunc();
        if (!FuncVerification::FreeX(m_Line)) return Freeing::Freed;
    }
    return Freeing::Endless;
}

// Created cards are opened first, and the brackets are updated before any is removed. The answer
// covers brackets only, so opened cards alone give false.
bool SolvingLine::Unwrap() {
    ExploseAllCreateCard(m_Line);
    ApplyLEqtFunc();
    Simplify();
    UpdateBracket(m_Line);
    const bool dissolved = RemoveBrackets();
    Simplify();
    return dissolved;
}

bool SolvingLine::RemoveBrackets() {
    bool changed = false;
    while (TrySimplifyBracket(m_Line)) changed = true;
    return changed;
}

// Acts only on a single box that is face down, as in -x = 3, which heads for x = -3. With no box,
// or several, the line stays as it is.
void SolvingLine::TurnOnlyBox() {
    const CardList boxes = XCardsOf(m_Line);
    if (boxes.size() != 1 || boxes.front()->m_IsRecto) return;
    m_Line->ApplyMult(MakeCard<CardElementNumber>(-1, CardHost::Current().PreferredCardType()));
}

}  // namespace leveltools
