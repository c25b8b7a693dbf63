/*
 * Supplies what the solver's steps are built from: exact whole-number arithmetic, tests for x, the
 * exchange of one card for another, and the running of a step on both sides of a line. Numbers
 * stay 64-bit integers until Number makes a card of one, and a result that doesn't fit ends in the
 * same exception everywhere. Solve catches that exception and gives the line up.
 */
#include "equation/checker/SolverTools.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "equation/cards/CardHost.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/checker/FuncVerification.h"

namespace equation::solver {
namespace {

[[noreturn]] void FailOnOverflow() {
    throw engine::InvalidOperationError("A number has grown too large to solve with");
}

}  // namespace

CardElementNumber* Number(std::int64_t value) {
    // The check stands before the cast, because a double could round a larger value without
    // notice.
    if (value > CardElementNumber::kLargestExact || value < -CardElementNumber::kLargestExact) FailOnOverflow();
    return MakeCard<CardElementNumber>(static_cast<double>(value), CardHost::Current().PreferredCardType());
}

std::int64_t Plus(std::int64_t a, std::int64_t b) {
    std::int64_t sum = 0;
    if (__builtin_add_overflow(a, b, &sum)) FailOnOverflow();
    return sum;
}

std::int64_t Times(std::int64_t a, std::int64_t b) {
    std::int64_t product = 0;
    if (__builtin_mul_overflow(a, b, &product)) FailOnOverflow();
    return product;
}

CardElementNumber* UnitFor(Card::ComparedAbsoluteValue relation) {
    return Number(relation == Card::ComparedAbsoluteValue::SameSign ? 1 : -1);
}

CardGroupMult* ProductOf(Card* first, Card* second) {
    auto* product = MakeCard<CardGroupMult>();
    product->Add(first);
    product->Add(second);
    return product;
}

bool IsX(const Card* card) {
    const auto* leaf = As<CardElementString>(card);
    // Text and face must agree: a turned box reads "-x".
    return leaf && leaf->m_StrValue == std::string_view{leaf->m_IsRecto ? "x" : "-x"};
}

bool HoldsX(const Card* card) {
    const auto* group = As<CardGroup>(card);
    if (!group) return IsX(card);
    return std::ranges::any_of(group->m_LEqtGroupElt, HoldsX, &CardGroup::EqtGroupElt::m_Value);
}

void GiveWay(Card* card, Card* heir) {
    auto* group = Cast<CardGroup>(card->parent);
    // The sign belongs to the entry that RemoveChild takes away, so it is read first. In a product
    // it is the row: the heir of a denominator stays below the bar.
    const bool sign = group->CardIsPositiv(card);
    group->RemoveChild(card);
    group->Add(heir, sign);
}

bool Traced(bool changed, std::string_view title, const CardLine* line, Record record) {
    if (changed && FuncVerification::m_ShowSolverDebugInfo) {
        engine::Log::Info(title);
        engine::Log::Info(line->Print());
        if (record == Record::TextAndCopy) FuncVerification::AddToTrace(line);
    }
    return changed;
}

bool OnceOnEachSide(CardLine* line, SideStep step) {
    bool changed = false;
    // With |= the step runs on the right side even when the left has already changed.
    for (CardGroupAdd* side : line->Sides()) changed |= step(side);
    return changed;
}

bool RepeatOnEachSide(CardLine* line, SideStep step) {
    bool changed = false;
    // The left side is finished before the right is begun. The inner loop ends only when the step
    // answers false, so a step must not report a change it didn't make.
    for (CardGroupAdd* side : line->Sides()) {
        while (step(side)) changed = true;
    }
    return changed;
}

}  // namespace equation::solver
