// The solver's larger moves: gathering, factorising, multiplying out, and peeling the layers off a lone x.

#include <algorithm>
#include <functional>

#include "equation/cards/CardLine.h"
#include "equation/cards/Cards.h"
#include "equation/checker/FuncVerification.h"
#include "equation/checker/SampleValue.h"
#include "equation/checker/SolverTools.h"

namespace equation::FuncVerification {
namespace {

using namespace solver;
using enum Card::ComparedAbsoluteValue;
using Entry = CardGroup::EqtGroupElt;

// Every bracket doubles a product's terms or worse. Beyond this many leaves a side is left as it is.
constexpr int kMostLeavesToDevelop = 300;

// --- Crossing the equal sign

void ChangeSide(Card* term, CardGroupAdd* destination) {
    term->parent->RemoveChild(term);
    if (auto* product = As<CardGroupMult>(term)) {
        product->Add(Number(-1));
        destination->Add(product);
    } else {
        destination->Add(ProductOf(term, Number(-1)));
    }
}

CardGroupAdd* SideOpposite(const CardLine* line, const Card* side) {
    const auto [left, right] = line->Sides();
    return side == left ? right : left;
}

Card* OnlyXOf(CardLine* line) {
    const CardList boxes = XCardsOf(line);
    // With another x hidden in a created card, that card is no constant to divide by.
    return boxes.size() == 1 && line->CountCard(X_CARD(), LookInCpx::Yes) == 1 ? boxes.front() : nullptr;
}

// --- Factorising

// The factor above the bar that is x up to sign; none for a card that is no such product.
Card* XFactorOf(const Card* term, const Card* x) {
    const auto* product = As<CardGroupMult>(term);
    if (!product) return nullptr;
    for (const auto& [row, factor] : product->m_LEqtGroupElt) {
        if (row == kNumerator && factor->IsSameOrOpposite(x)) return factor;
    }
    return nullptr;
}

bool IsXN(const Card* term, const Card* x) {
    return XFactorOf(term, x) != nullptr;
}

// Answers what is left of a term once x is taken out of it.
Card* ReplaceXbyOne(Card* term, const Card* x) {
    Card* factor = XFactorOf(term, x);
    if (!factor) return Number(term->m_IsRecto ? 1 : -1);
    GiveWay(factor, UnitFor(factor->CompareAbsoluteValue(x)));
    return term;
}

// Takes x out of the terms that have it as a factor, if there are two or more.
bool IsFactorisable(CardGroupAdd* sum, const Card* x) {
    CardList terms = sum->GetLCardInGroup();
    std::erase_if(terms, [&](const Card* term) { return !IsX(term) && !IsXN(term, x); });
    if (terms.size() < 2) return false;

    auto* coefficient = MakeCard<CardGroupAdd>();
    for (Card* term : terms) {
        sum->RemoveChild(term);
        coefficient->Add(ReplaceXbyOne(term, x));
    }
    sum->Add(ProductOf(x->Clone(), coefficient));
    return true;
}

// --- Brackets

bool IsArmored(const CardGroupAdd* sum) {
    return sum->HasBracket() && sum->m_Bracket->IsArmored();
}

// Moves one row of the product's other factors into its last bracket above the bar: the denominators first.
bool CanDevelop(CardGroupMult* product) {
    CardGroupAdd* bracket = nullptr;
    for (const auto& [row, factor] : product->m_LEqtGroupElt) {
        if (row == kNumerator && Is<CardGroupAdd>(factor)) bracket = Cast<CardGroupAdd>(factor);
    }
    if (!bracket || product->Count() < 2) return false;

    const bool row = product->CountNegativ() > 0 ? kDenominator : kNumerator;
    for (const Card* factor : product->Factors(row)) {
        if (factor == bracket) continue;
        if (row == kDenominator) {
            bracket->ApplyDiv(factor);
        } else {
            bracket->ApplyMult(factor);
        }
        product->RemoveChild(factor);
    }
    if (row == kNumerator && bracket->HasBracket()) bracket->m_Bracket->SetArmoredStyle(false);
    return true;
}

bool SimplifyDevelop(CardGroupAdd* side) {
    return side->CountElt() <= kMostLeavesToDevelop && std::ranges::any_of(side->GetLGpMultRecursiv(), CanDevelop);
}

// Innermost first.
bool SimplifyBracket(CardGroup* group) {
    for (const Entry& entry : group->m_LEqtGroupElt) {
        auto* inner = As<CardGroup>(entry.m_Value);
        if (inner && SimplifyBracket(inner)) return true;
    }
    const auto* sum = As<CardGroupAdd>(group);
    auto* outer = As<CardGroupAdd>(group->parent);
    if (!sum || !outer || IsArmored(sum)) return false;
    outer->RemoveChild(sum);
    for (const Entry& term : sum->m_LEqtGroupElt) outer->Add(term.m_Value);
    return true;
}

// --- Freeing x

// Wrapped up, a group stays in one piece while both sides are divided by it, and so cancels against itself.
void CreateCard(Card* group) {
    GiveWay(group, MakeCard<CardElementComplex>(group, group->m_CardType, CardElementComplex::Background::Next));
}

// Undoes what the other factors of its product do to `core`.
bool UndoOtherFactors(CardLine* line, const CardGroupMult* product, const Card* core) {
    CardList numerators = product->Factors(kNumerator);
    std::erase(numerators, core);
    const CardList denominators = product->Factors(kDenominator);

    // The x terms have cancelled out, as in x (1/2 + 1/2 - 1): there is nothing to divide by.
    if (const auto zero = std::ranges::find_if(numerators, SampleValue::IsZero); zero != numerators.end()) {
        GiveWay(*zero, Number(0));
        return true;
    }
    for (Card* factor : numerators) factor->IsAGroup() ? CreateCard(factor) : line->ApplyDiv(factor);
    for (Card* factor : denominators) factor->IsAGroup() ? CreateCard(factor) : line->ApplyMult(factor);
    return product->Count() > 1;
}

bool PeelOneLayer(CardLine* line) {
    Card* x = OnlyXOf(line);
    if (!x) return false;

    // What is to be freed: x itself, or the bracket of which it is a term.
    const Card* core = Is<CardGroupAdd>(x->parent) ? x->parent : x;
    const auto* product = As<CardGroupMult>(core->parent);
    // Deeper down, nothing done to both sides would cancel: multiplying out has to come first.
    if (!product || product->parent != x->GetBoardParent()) return false;

    if (product->CardIsPositiv(core)) return UndoOtherFactors(line, product, core);
    line->ApplyMult(core);
    return true;
}

}  // namespace

bool PutAllXOnSameSide(CardLine* line) {
    const auto [left, right] = line->Sides();
    CardList toLeft = right->GetLCardInGroup();
    CardList toRight = left->GetLCardInGroup();
    std::erase_if(toLeft, std::not_fn(HoldsX));
    std::erase_if(toRight, HoldsX);

    for (Card* term : toLeft) ChangeSide(term, left);
    for (Card* term : toRight) ChangeSide(term, right);
    for (CardGroupAdd* side : {left, right}) {
        if (side->Count() == 0) side->Add(Number(0));
    }
    return Traced(!toLeft.empty() || !toRight.empty(), "AllXOnSameSide process : ", line);
}

bool TryFactorise(CardLine* line) {
    if (XCardsOf(line).size() < 2) return false;
    const Card* x = XCardOf(line);
    CardGroupAdd* left = line->Sides().front();
    std::vector<CardGroupAdd*> sums = left->GetLGpAddRecursiv();
    sums.push_back(left);
    const bool changed = std::ranges::any_of(sums, [&](CardGroupAdd* sum) { return IsFactorisable(sum, x); });
    return Traced(changed, "Factorise Process : ", line, Record::TextOnly);
}

bool TryDevelop(CardLine* line) {
    return Traced(RepeatOnEachSide(line, SimplifyDevelop), "Develop process : ", line);
}

bool TrySimplifyBracket(CardLine* line) {
    const bool changed = OnceOnEachSide(line, [](CardGroupAdd* side) { return SimplifyBracket(side); });
    return Traced(changed, "Bracket process", line);
}

void UpdateBracket(CardLine* line) {
    for (const CardGroupAdd* side : line->Sides()) {
        for (CardGroupAdd* sum : side->GetLGpAddRecursiv()) {
            if (IsArmored(sum) && Is<CardGroupAdd>(sum->parent)) sum->m_Bracket->SetArmoredStyle(false);
        }
    }
}

bool IsolateX(CardLine* line) {
    Card* x = OnlyXOf(line);
    if (!x || x->parent != x->GetBoardParent()) return false;

    CardGroupAdd* farSide = SideOpposite(line, x->parent);
    CardList others = Cast<CardGroup>(x->parent)->GetLCardInGroup();
    std::erase(others, x);
    for (Card* term : others) ChangeSide(term, farSide);
    return Traced(!others.empty(), "IsolateX process : ", line);
}

bool FreeX(CardLine* line) {
    return Traced(PeelOneLayer(line), "Freex process :", line);
}

bool ExploseAllCreateCard(CardLine* line) {
    bool found = false;
    for (Card* leaf : line->GetEqCard()) {
        auto* created = As<CardElementComplex>(leaf);
        if (!created) continue;
        created->Explose();
        found = true;
    }
    return Traced(found, "Explose CardCpx process :", line);
}

}  // namespace equation::FuncVerification
