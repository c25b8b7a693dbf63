// Preparing a line for the solver, and the questions that its steps ask.
// The steps themselves are in RulePass.cpp and IsolationSteps.cpp.

#include "equation/checker/FuncVerification.h"

#include <algorithm>

#include "engine/core/StaticReset.h"
#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/catalogue/CardPrototypeBank.h"
#include "equation/checker/SolverTools.h"

namespace equation::FuncVerification {
namespace {

CardArena& ArenaOfTrace() {
    // Never destroyed, so that no order of destruction at exit can matter.
    static CardArena* const arena = new CardArena;
    return *arena;
}

const engine::StaticReset reset{[] {
    m_ShowSolverDebugInfo = true;
    ClearTrace();
}};

// Turn, since the Negate of a created card would lose what it stands for.
void AddSubtractedTerms(Card* card) {
    if (auto* created = As<CardElementComplex>(card)) {
        AddSubtractedTerms(created->m_CardValue);
        // Its copies would shed the bracket round a term that is no longer subtracted, and not cancel against it.
        created->SimplifyOnlyAddCardValue();
    }
    auto* group = As<CardGroup>(card);
    if (!group) return;
    for (auto& [positiv, child] : group->m_LEqtGroupElt) {
        AddSubtractedTerms(child);
        if (positiv || !Is<CardGroupAdd>(group)) continue;
        positiv = kAdded;
        child->Turn();
    }
}

}  // namespace

void PrepareLine(CardLine* line) {
    for (CardGroupAdd* side : line->Sides()) AddSubtractedTerms(side);

    const CardList boxes = line->ListCard(X_CARD(), LookInCpx::Yes);
    for (Card* box : boxes) {
        if (box->m_CardType == boxes.front()->m_CardType) continue;
        box->m_CardType = boxes.front()->m_CardType;
        box->ReloadTex();
    }
}

CardList XCardsOf(CardLine* line) {
    return line->ListCard(X_CARD(), LookInCpx::No);
}

CardElementString* XCardOf(CardLine* line) {
    const CardList boxes = XCardsOf(line);
    if (boxes.empty()) return nullptr;
    const auto* first = Cast<CardElementString>(boxes.front());
    return first->m_IsRecto ? first->Clone() : first->GetOpposite();
}

bool FreeXWithDev(CardLine* line) {
    return std::ranges::any_of(XCardsOf(line),
                               [](Card* box) { return box->GetParent<CardGroupAdd>() != box->GetBoardParent(); });
}

CardList GetAllXDen(CardLine* line) {
    CardList parts = XCardsOf(line);
    for (Card*& part : parts) {
        while (part->IsDeno() && part->parent->IsDeno()) part = part->parent;
    }
    return parts;
}

bool IsAnyHoleCArd(const CardLine* line) {
    return line->CountCard(CardClass::Hole) > 0;
}

const CardElementString* X_CARD() {
    static const auto* const box = CardArena::OfCatalogue().Make<CardElementString>("x", CardType::Transparent);
    return box;
}

void AddToTrace(const CardLine* line) {
    const CardArena::Scope scope{ArenaOfTrace()};
    m_LEqt.push_back(line->Clone());
}

void ClearTrace() {
    m_LEqt.clear();
    ArenaOfTrace().Clear();
}

}  // namespace equation::FuncVerification
