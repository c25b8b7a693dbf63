/*
 * Fuses the chosen cards into one complex card and flies them to the places of its parts. After
 * the delay, Step calls m_Fuse, hides the result's value and has the new layout computed; the
 * flights aim at that layout. From then on Step only advances the flights. EndAction reveals the
 * value and lets the old cards go, and it also copes with a fuse that gave no card.
 */
#include "board/animations/ActionCreateCardCpx.h"

#include <algorithm>
#include <utility>

#include "board/DisplayManager.h"
#include "board/RunningLevel.h"
#include "board/animations/ActionCardZoom.h"
#include "board/animations/FloatingCards.h"
#include "equation/cards/CardElementComplex.h"
#include "equation/cards/CardGroupMult.h"
#include "equation/cards/CardLine.h"

namespace board {

using namespace equation;

namespace {

constexpr float kPartFlightSeconds = 0.25f;
constexpr float kWholeFlightSeconds = 0.3f;

// Must run after the fuse and before StartFlights, since AddFlight reads its targets from the
// computed rectangles and zooms.
void SettleAndPredictLayout() {
    RunningLevel& level = *RunningLevel::instance;
    level.GetEqtLine()->ComputeEqtPosZoom({1, 1}, {0, 0});
    level.ActivateDplMgr(Placement::Immediate);
    DisplayManager::ComputeEquationRect(*level.GetEqtLine());
}

}  // namespace

ActionCreateCardCpx::ActionCreateCardCpx(CardList cards, Fuse fuse, float delay)
    : m_LCardBase(std::move(cards)), m_Unselected(m_LCardBase), m_Fuse(std::move(fuse)), m_WaitAction(delay) {}

void ActionCreateCardCpx::StartAction() {
    m_WaitAction.StartAction();
    DisplayManager::ComputeEquationRect(*RunningLevel::instance->GetEqtLine());
}

bool ActionCreateCardCpx::Step() {
    if (m_Flights) return m_Flights->DoAction();
    if (m_WaitAction.DoAction()) return true;

    m_CardCplx = m_Fuse(m_LCardBase);
    if (!m_CardCplx) return false;
    m_CardCplx->m_TexBgId = m_TexBgId;
    m_CardCplx->m_CardValue->ShowCard(false);
    m_CardCplx->SetPhantom(true);
    SettleAndPredictLayout();
    StartFlights();
    return true;
}

void ActionCreateCardCpx::StartFlights() {
    m_Flights.emplace();
    if (const auto* value = As<CardGroup>(m_CardCplx->m_CardValue)) {
        for (const Card* part : value->GetLCardInGroup()) AddFlight(SelectCard(part), part, kPartFlightSeconds);
    } else {
        // A value that is no group has one place to fly to, so only the first card travels; the
        // others float where they are until the end.
        AddFlight(m_LCardBase.front(), m_CardCplx->m_CardValue, kWholeFlightSeconds);
    }
    for (Card* card : m_LCardBase) {
        // A factor's local place is relative to its product, so it takes over its global one
        // before it floats.
        if (Is<CardGroupMult>(card->parent)) card->m_WL2 = card->m_WG2;
        card->SetPhantom(true);
        Float(card);
    }
    // Started last, because each zoom reads its start place from the card at this moment, after
    // the change to global places above.
    m_Flights->StartAction();
}

void ActionCreateCardCpx::AddFlight(Card* card, const Card* goal, float seconds) {
    m_Flights->AddAction(actions::Make<ActionCardZoom>(card, goal->m_DplMgrComputedRect.Position(),
                                                       goal->m_DplMgrComputedZoom, seconds));
}

// Equal cards each get a part of their own.
Card* ActionCreateCardCpx::SelectCard(const Card* part) {
    if (m_LCardBase.size() == 1) return m_LCardBase.front();
    const auto match = std::ranges::find_if(m_Unselected, [part](const Card* card) {
        return card->CompareAbsoluteValue(part) == Card::ComparedAbsoluteValue::SameSign;
    });
    // A part without a match gets a null card, and its ActionCardZoom then ends at once without
    // moving anything.
    if (match == m_Unselected.end()) return nullptr;
    Card* card = *match;
    m_Unselected.erase(match);
    return card;
}

void ActionCreateCardCpx::EndAction() {
    if (m_CardCplx) {
        m_CardCplx->SetPhantom(false);
        m_CardCplx->m_CardValue->ShowCard(true);
    }
    // Emptying the list as it is walked keeps a repeated EndAction from releasing the same cards
    // twice.
    for (const Card* card : std::exchange(m_LCardBase, {})) Unfloat(card);
    RunningLevel::instance->ActivateDplMgr();
}

}  // namespace board
