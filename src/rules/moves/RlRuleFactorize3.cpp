// The collection of a common factor. What follows its last drop is in RlRuleFactorize3Product.cpp.

#include "rules/moves/RlRuleFactorize3.h"

#include <algorithm>
#include <utility>

#include "board/brackets/Bracket.h"
#include "engine/core/StaticReset.h"
#include "gui/math/GeometryUtility.h"
#include "rules/moves/Carrying.h"
#include "rules/moves/Factors.h"
#include "rules/moves/Move.h"

namespace rules {

using namespace actions;
using namespace board;
using namespace equation;

namespace {

constexpr float kHaloZoom = 1.5f;

const engine::StaticReset reset{[] { RlRuleFactorize3::m_NbFactorsCollected = 0; }};
const RuleRegistration<RlRuleFactorize3> registration{RuleName::kFactorize3};

}  // namespace

// --- Picking a card up

bool RlRuleFactorize3::CanExecute(const Evt& evt, Card* card) {
    // Once a collection is under way, a card no longer has to prove that it is a common factor: it
    // only has to match the factor and the slot that the first pick-up fixed.
    if (m_State == State::Waiting) return CanExecuteWaiting(evt, card);
    return evt.m_Type == gui::MouseController::Type::DragStart && IsCardRegistered(card);
}

bool RlRuleFactorize3::CanExecuteWaiting(const Evt& evt, Card* card) {
    if (!Level().board.IsInBoard(evt.m_Pos) || FindCommonFactor(card).empty()) return false;
    // The comparisons and clones that follow need a copy, because Collect takes the picked card
    // out of its term.
    m_FactorCard = ShownCopy(card);
    m_Slot.emplace(FindParentAdd(card), CardIsAbove(card));
    StartSnapTarget();
    RegisterSnapTarget(m_Slot->Area(), card);
    return true;
}

// Equal value isn't enough. With the slot above the bar, the same card below the bar of a term is
// refused, and so is one that belongs to another bracket.
bool RlRuleFactorize3::IsCardRegistered(const Card* card) const {
    return Is<CardElementString>(card) && card->IsSameValue(m_FactorCard) && FindParentAdd(card) == m_Slot->Sum() &&
           CardIsAbove(card) == m_Slot->IsAbove();
}

// Asked of the tree each time: an earlier move that is still playing may reshape a term.
CardList RlRuleFactorize3::TermsToCollect() const {
    // Each faint card marks its term as done: with three terms and two faint cards, one term is
    // left. An empty answer means that the collection is complete.
    CardList terms = m_Slot->Sum()->GetLCardInGroup();
    for (Card* faint : m_FaintCards) std::erase(terms, TermOf(faint));
    return terms;
}

bool RlRuleFactorize3::ExecuteDragMoveFirstPass(const Evt& evt, TargetInfo& target) {
    // Later drags of the same collection find the slot open already, so the bracket starts to
    // harden only once.
    if (!m_Slot->IsOpen()) CreateSlotAppearsAnim();
    return !IsSwipedOne(evt, m_CardStart) && RlRuleSnapTargetBase::ExecuteDragMoveFirstPass(evt, target);
}

// --- Dropping it on the slot

bool RlRuleFactorize3::ExecuteSnappingDragEnd(const Evt& evt, Card* card) {
    // Checked again at the drop, since the equation may have changed during the drag. A refusal
    // here leaves the state at Waiting.
    const bool isStillCommon = IsFreeToMove(m_CardStart) && IsFreeToMove(m_Slot->Sum()) &&
                               IsCardRegistered(m_CardStart) && !FindCommonFactor(m_CardStart).empty();
    if (!isStillCommon) return false;

    Manager().SetNonAutoMode(this);
    // State and count are set before the shared drop code runs, as Collect already counts this
    // first card.
    m_State = State::AddToSlot;
    m_NbFactorsCollected = 0;
    return ExecuteNonAutoSnappingDragEnd(evt, card);
}

bool RlRuleFactorize3::ExecuteNonAutoSnappingDragEnd(const Evt&, Card*) {
    // A term gives its factor only once. If it holds the same card twice, the second still passes
    // IsCardRegistered but is turned down here.
    if (std::ranges::count(TermsToCollect(), TermOf(m_CardStart)) == 0) return false;
    Collect(m_CardStart);

    if (TermsToCollect().empty()) {
        HideFactorsHighlight();
        m_IsNonAutoFinished = true;
        StartFactorize();
    } else {
        DrawFactorsHighlight();
    }
    return true;
}

void RlRuleFactorize3::Collect(Card* occurrence) {
    // Above the bar a 1 takes the factor's place, so the term keeps its value without the factor
    // and has a numerator even if nothing else is left there.
    Card* faint = m_Slot->IsAbove() ? MakeNumber(1) : MakePlaceholder();
    faint->m_IsPhantom = true;
    occurrence->parent->ReplaceChild(occurrence, faint);
    m_FaintCards.push_back(faint);
    Manager().m_KeepPhantomCards = true;
    ++m_NbFactorsCollected;

    Card* waiting = ShownCopy(occurrence);
    waiting->m_ZL2 = {1, 1};
    // Drawn until EndCollection ends it. Every drop adds one more copy at the same place in the
    // slot.
    m_LActionDrawFactor.push_back(Make<ActionDrawCard>(waiting, m_Slot->CardPlace(), m_Slot->Sum()->m_ZG2, kForever));
    StartAction(Parallel({m_LActionDrawFactor.back(), Sound("Sons/SndEff_Factorization_put_card")}));
}

void RlRuleFactorize3::SetCardPosToNull(Card* card) {
    card->m_WL2.SetPosition({});
}

void RlRuleFactorize3::SetChildPosToNull(const CardGroup* group) {
    std::ranges::for_each(group->GetLCardInGroup(), SetCardPosToNull);
}

// --- The end

void RlRuleFactorize3::Abort() {
    RlRuleSnapTargetBase::Abort();
    m_NbFactorsCollected = 0;
    // After the last drop the product is still to be built from the slot and the faint cards, so
    // an abort must not clear them; AnimAndDoFactorize ends the collection itself. The state is
    // tested first because TermsToCollect needs a slot.
    const bool isComplete = m_State == State::AddToSlot && TermsToCollect().empty();
    if (!m_Slot || isComplete) return;

    if (m_Slot->IsOpen()) StartSound(FactorSlot::kShutSound);
    EndCollection();
}

// Leaves m_Slot filled on purpose: AnimAndDoFactorize calls this while its animation is still to
// play, and DoFactorizeStep2 then reads the sum from the slot.
void RlRuleFactorize3::EndCollection() {
    HideSlot();
    for (const ActionPtr& waiting : std::exchange(m_LActionDrawFactor, {})) waiting->EndAction();
    m_FaintCards.clear();
    Manager().m_KeepPhantomCards = false;
    m_State = State::Waiting;
}

// --- The slot, the bracket and the halos

void RlRuleFactorize3::GetLEventRect(std::vector<engine::Rect>& rects) const {
    if (m_State == State::AddToSlot) rects.push_back(m_Slot->Area());
}

// A bubble hardens at once, to show what it is about to become.
void RlRuleFactorize3::CreateSlotAppearsAnim() {
    Bracket* bracket = Bracket::Of(m_Slot->Sum());
    // Remembers whether this rule began the fade, so that HideSlot turns back only a change made
    // here.
    m_HasStartedFading = bracket && !m_Slot->Sum()->BubbleBracketHasArmorConfig();
    if (m_HasStartedFading) bracket->StartTextureFading(Bracket::GraphicStyle::Armored, Bracket::FadeBy::Rule);
    m_Slot->Open();
    DrawFactorsHighlight();
}

void RlRuleFactorize3::HideSlot() {
    if (std::exchange(m_HasStartedFading, false)) {
        Bracket* bracket = Bracket::Of(m_Slot->Sum());
        // A bracket that has come to be armoured by its own configuration meanwhile keeps that
        // look.
        if (!m_Slot->Sum()->BubbleBracketHasArmorConfig()) {
            bracket->StartTextureFading(Bracket::GraphicStyle::Bubble, Bracket::FadeBy::Rule);
        }
        bracket->m_ForceArmoredStyle = false;
    }
    m_Slot->Close();
    HideFactorsHighlight();
}

void RlRuleFactorize3::DrawFactorsHighlight() {
    HideFactorsHighlight();
    const auto halos = Parallel();
    for (Card* term : TermsToCollect()) {
        const Card* occurrence = FindOccurrence(term, m_FactorCard, m_Slot->IsAbove());
        // No halo for a card that is a whole term by itself, nor for the one picked up last.
        if (!occurrence || occurrence == term || occurrence == m_CardStart) continue;
        halos->AddAction(Make<ActionShowTexture>(gui::GeometryUtility::ZoomRect(occurrence->m_WG2, kHaloZoom),
                                                 CardElementString::m_TexSnapSelected, kForever,
                                                 engine::Color::White()));
    }
    m_ActionHighlightFactors = halos;
    StartAction(halos);
}

void RlRuleFactorize3::HideFactorsHighlight() {
    // The halos have no end of their own, so they must be removed here. Clearing the member lets a
    // repeated call do nothing.
    if (m_ActionHighlightFactors) RemoveAction(std::exchange(m_ActionHighlightFactors, nullptr));
}

}  // namespace rules
