/*
 * Runs two actions side by side: the spin of a copy of the zero, and a serie in which copies of
 * the product's other cards spiral in before the zero's copy shrinks away. The real product is
 * hidden and taken out of the tree as soon as both have started, so the show is played by copies.
 * EndAction removes them, shows the 0 left behind, if there is one, and has the live line laid out
 * again.
 */
#include "board/animations/ActionAnimKillZero.h"

#include "actions/Compose.h"
#include "board/RunningLevel.h"
#include "board/animations/ActionCardTurn.h"
#include "board/animations/ActionCardZoom.h"
#include "board/animations/FloatingCards.h"
#include "equation/cards/CardElementNumber.h"
#include "equation/cards/CardGroup.h"

namespace board {

using namespace actions;
using namespace equation;

namespace {

constexpr engine::Vector2 kGone{0, 0};
constexpr float kSecondsBetweenCards = 0.3f;
constexpr float kSpiralSeconds = 0.7f;
constexpr float kVanishSeconds = 0.5f;
constexpr float kSpinStartDegreesPerStep = 2;
constexpr float kLongestSpinSeconds = 10;

}  // namespace

ActionAnimKillZero::ActionAnimKillZero(Card* zero, CardGroup* product)
    : ActionCardScript(zero), m_CardToKill(product), m_ZeroClone(CopyOnScreen(zero)) {}

void ActionAnimKillZero::StartAction() {
    m_CardToKill->BlockCardInput(true);

    // The last call of the serie stops the spin, and 10 s is only its upper limit. Without that
    // call m_ActPara would go on turning a card that has already shrunk to nothing.
    const auto spin = Make<ActionCardRotation>(m_ZeroClone, kSpinStartDegreesPerStep, kLongestSpinSeconds);
    m_ActPara.AddAction(Serie({
        SwallowOtherCards(),
        Make<ActionCardZoom>(m_ZeroClone, m_ZeroClone->m_WL2.Center(), kGone, kVanishSeconds),
        Call([spin] { spin->m_DoAction = false; }),
    }));
    m_ActPara.AddAction(spin);
    // Floated after the copies that SwallowOtherCards made, so the zero lies over each of them
    // until its turn comes.
    Float(m_ZeroClone);
    m_ActPara.StartAction();

    // Comes last, because the copies are taken while the product is still shown and in the tree.
    TakeProductOut();
}

ActionPtr ActionAnimKillZero::SwallowOtherCards() {
    const auto all = Parallel();
    for (const Card* card : m_CardToKill->GetAllChildRecus()) {
        if (card == m_Card) continue;
        Card* copy = m_Swallowed.emplace_back(FloatCopy(card));
        // The starts are 0.3 s apart: three cards wait 0, 0.3 and 0.6 s, the last is swallowed at
        // 1.3 s, and the zero is gone at about 1.8 s.
        all->AddAction(Serie({
            Wait(static_cast<float>(all->GetNbAction()) * kSecondsBetweenCards),
            // Over the zero and over those that still wait. An undo has let them all go.
            Call([copy] {
                if (IsFloating(copy)) Float(copy);
            }),
            Parallel({
                Make<ActionCardZoom>(copy, kGone, kSpiralSeconds),
                Make<ActionCardTurnAround>(copy, m_ZeroClone, kSpiralSeconds),
            }),
        }));
    }
    return all;
}

void ActionAnimKillZero::TakeProductOut() {
    m_CardToKill->ShowCard(false);
    if (Cast<CardGroup>(m_CardToKill->GetBoardParent())->Count() > 1) {
        m_CardToKill->parent->RemoveChild(m_CardToKill);
        return;
    }
    m_ZeroLeftBehind = MakeNumber(0);
    m_ZeroLeftBehind->CopyPosInfo(m_Card);
    m_ZeroLeftBehind->ShowCard(false);
    // Input stays blocked while the 0 is hidden; EndAction lifts the block.
    m_ZeroLeftBehind->BlockCardInput(true);
    m_CardToKill->parent->ReplaceChild(m_CardToKill, m_ZeroLeftBehind);
}

void ActionAnimKillZero::EndAction() {
    if (m_ZeroLeftBehind) {
        m_ZeroLeftBehind->ShowCard(true);
        m_ZeroLeftBehind->BlockCardInput(false);
        // The 0 starts from the zero's place, and the layout below glides it to its own.
        PlaceOnScreen(m_ZeroLeftBehind, m_Card->m_WG2, m_Card->m_ZG2);
    }
    // Another zero may still be swallowing its own.
    for (const Card* copy : m_Swallowed) Unfloat(copy);
    Unfloat(m_ZeroClone);
    RunningLevel::instance->ActivateDplMgr();
}

}  // namespace board
