#include "rules/moves/RlRuleDeckToMultOrDiv.h"

#include <algorithm>

#include "board/CardGroupDeck.h"
#include "engine/core/Time.h"
#include "equation/cards/TreeTools.h"
#include "equation/catalogue/DrawPicture.h"
#include "rules/moves/Factors.h"
#include "rules/moves/Move.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace engine;
using namespace equation;

namespace {

constexpr const char* kFactorSound = "Sons/SndEff_D_DeckToMult";
constexpr HandTiming kHandTiming{.reach = 0.3f, .carry = 0.5f, .rest = 0.3f};
constexpr float kFlightSecondsPerUnit = 0.0005f;
// A card that is brought to its opposite is most likely meant to cancel it, so the targets there stand back.
constexpr float kShareAtOpposite = 0.125f;

CardList AllTerms() {
    const auto [left, right] = LevelFunc::GetEqtLine()->Sides();
    CardList terms = left->GetLCardInGroup();
    std::ranges::copy(right->GetLCardInGroup(), std::back_inserter(terms));
    return terms;
}

bool TakesFactors(const Card* term) {
    return !term->m_InputCardBlocked && !Is<CardHole>(term) && !LevelFunc::IsCardEmptyBubble(term);
}

void FillPlaceholder(const Card* placeholder, Card* factor) {
    factor->CopyPosInfo(placeholder);
    placeholder->parent->ReplaceChild(placeholder, factor);
}

}  // namespace

// --- Aiming

bool RlRuleDeckToMultOrDiv::CanExecute(const Evt&, Card* card) {
    if (!card || card->m_InputCardBlocked) return false;
    if (Is<CardCapsule>(card) || Is<CardElementBubble>(card) || Is<CardHole>(card)) return false;
    if (AwaitedCard()) return card == AwaitedCard();

    StartSnapTarget();
    if (!LevelFunc::CardIsOnDeck(card)) return false;
    for (Card* term : AllTerms()) {
        if (TakesFactors(term)) AddSnapTargets(term, card);
    }
    return !m_LSnapTarget.empty();
}

int RlRuleDeckToMultOrDiv::KSide() const {
    return m_IsPositiv ? CardGroupMult::kNumeratorRow : CardGroupMult::kDenominatorRow;
}

void RlRuleDeckToMultOrDiv::AddSnapTargets(Card* term, const Card* deckCard) {
    auto* product = As<CardGroupMult>(term);
    if (!product) return AddPlainTermTargets(term, HaveOppositeWorth(term, deckCard) ? kShareAtOpposite : 1);

    product->ComputeLRectInter();
    for (const Rect& gap : product->m_LRInter[KSide()]) RegisterSnapTarget(gap, product);
}

bool RlRuleDeckToMultOrDiv::ExecuteDragMoveFirstPass(const Evt& evt, TargetInfo& target) {
    return target.Priority < RlRuleSnapCardBase::kHighPriority &&
           RlRuleSnapTargetBase::ExecuteDragMoveFirstPass(evt, target);
}

// --- The first factor

bool RlRuleDeckToMultOrDiv::ExecuteSnappingDragEnd(const Evt&, Card* card) {
    if (card && card->m_InputCardBlocked) return false;
    // A product that was losing its 1 when the drag began has dissolved by now.
    if (!Level().GetEqtLine()->ContainCardRecurs(m_RSTFound->m_AssociatedCard)) return false;

    const Card* doneTerm = AddTheCardToBoard();
    if (IsSecondHalfDue()) MarkGauffre(doneTerm);
    Level().PlaceCards();
    StartAction(Make<ActionRefreshBoard>());
    if (!IsSecondHalfDue()) return true;

    if (m_IsAutomatic) {
        if (AllTerms().size() == 1) AddAMove();
        ShowSolution();
    } else if (IsOneActivTarget()) {
        AwaitSecondHalf(m_CardStart);
        m_TimeStartDrawingTarget = Time::Now();
        m_ShowGauffre = false;
    } else {
        EndOfRule();
    }
    return true;
}

// Answers the term that has the factor now.
Card* RlRuleDeckToMultOrDiv::AddTheCardToBoard() {
    Card* term = LevelFunc::GetParentOnBoard(m_RSTFound->m_AssociatedCard);
    m_GauffreFromLeft = m_RSTFound->Area().x <= term->m_WG2.x;

    auto* product = As<CardGroupMult>(term);
    const int gap = product ? product->FindRectInter(KSide(), m_RSTFound->m_FinalTarget) : -1;
    if (gap < 0) return AddFactor(term, m_CardStart->Clone());

    // The gaps are those of the drag's start, when a vanishing 1 may still have been there.
    product->Add(m_CardStart->Clone(), m_IsPositiv, std::min(gap, product->Count()));
    StartSound(kFactorSound);
    return product;
}

CardGroupMult* RlRuleDeckToMultOrDiv::AddFactor(Card* term, Card* factor) const {
    CardGroupMult* product = AsProduct(term);
    product->Add(factor, m_IsPositiv, m_GauffreFromLeft ? CardGroup::At::Front : CardGroup::At::Back);
    return product;
}

// From here on the targets are the placeholders: one in each term that still lacks the factor.
void RlRuleDeckToMultOrDiv::MarkGauffre(const Card* doneTerm) {
    m_LSnapTarget.clear();
    for (Card* term : AllTerms()) {
        if (term == doneTerm || !TakesFactors(term)) continue;

        auto* placeholder = MakePlaceholder();
        placeholder->m_ShowCard = false;
        AddFactor(term, placeholder);

        // Not registered: these outlive the drag, and the equation lays them out.
        const auto target = std::make_shared<RlSnapTarget>(Rect{}, this, placeholder, Orientation::Complete);
        target->m_SnapToSee = placeholder;
        target->m_IsGauffre = true;
        m_LSnapTarget.push_back(target);
    }
}

// --- The other terms

bool RlRuleDeckToMultOrDiv::ExecuteNonAutoSnappingDragEnd(const Evt&, Card*) {
    if (!m_RSTFound) return false;
    FlyIntoPlaceholder(m_RSTFound->m_SnapToSee);
    m_RSTFound->m_IsActive = false;
    if (!IsOneActivTarget()) EndOfRule();
    return true;
}

// Placeholders catch from afar, so the dropped card has some way to go.
void RlRuleDeckToMultOrDiv::FlyIntoPlaceholder(Card* placeholder) const {
    Card* factor = m_CardStart->Clone();
    factor->m_ShowCard = false;
    FillPlaceholder(placeholder, factor);

    Card* flyer = FloatCopy(Manager().m_CardDrag);
    const float seconds = Distance(flyer->GetGlobalPos(), factor->GetGlobalPos()) * kFlightSecondsPerUnit;
    StartSound(kFactorSound);
    StartAction(Serie({
        Make<ActionCardZoom>(flyer, factor->GetGlobalPos(), factor->m_ZG2, seconds),
        Call([factor, flyer] {
            factor->m_ShowCard = true;
            Unfloat(flyer);
        }),
    }));
}

void RlRuleDeckToMultOrDiv::EndOfRule() {
    AddAMove();
    CardGroupDeck::ShowCard(m_CardStart, false);
    StartAction(Make<ActionRefreshBoard>());
    m_IsNonAutoFinished = true;
}

void RlRuleDeckToMultOrDiv::ShowSolution() {
    const auto hands = Parallel();
    for (const SnapTargetPtr& target : m_LSnapTarget) {
        if (!target->m_IsActive) continue;
        const Card* placeholder = target->m_SnapToSee;
        hands->AddAction(Serie({
            BringByHand(m_CardStart, placeholder, kHandTiming),
            Call([placeholder, factor = m_CardStart->Clone()] { FillPlaceholder(placeholder, factor); }),
        }));
    }
    Demonstrate(*this, Serie({hands, IsOneActivTarget() ? Sound(kFactorSound) : nullptr}));
}

void RlRuleDeckToMultOrDiv::GUIDrawGauffre() {
    if (m_ShowGauffre) return;
    for (Card* placeholder : LevelFunc::FindAllGauffres()) {
        const Rect marking = DoZoomTarget(placeholder->m_WG2, Time::Now() - m_TimeStartDrawingTarget);
        DrawPicture(marking, CardGroupMult::m_TexGauffre);
        m_ShowGauffre = placeholder->m_ShowCard = marking == placeholder->m_WG2;
    }
}

}  // namespace rules
