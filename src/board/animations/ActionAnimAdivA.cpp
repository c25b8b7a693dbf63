/*
 * Plays a serie of moves on floating cards while the equation underneath has already changed.
 * StartAction places a copy of the numerator and a hidden 1, floats them with the dragged card,
 * builds and starts the dance, and then puts a second, hidden 1 in the tree. EndAction takes the
 * floating cards away and shows that second 1. The dance reads the numerator's computed place and
 * zoom, so these must be set before the start.
 */
#include "board/animations/ActionAnimAdivA.h"

#include "actions/Compose.h"
#include "board/animations/ActionCardTurn.h"
#include "board/animations/ActionCardZoom.h"
#include "board/animations/FloatingCards.h"
#include "equation/cards/CardElementNumber.h"

namespace board {

using namespace actions;
using namespace engine;
using equation::Card;

namespace {

constexpr Vector2 kGone{0, 0};
constexpr float kMeetSeconds = 0.1f;
constexpr float kPartSeconds = 0.1f;
constexpr Vector2 kPartOffset{15, 5};
constexpr float kPartZoom = 1.2f;
constexpr float kPartDegrees = 30;
constexpr float kWhirlSeconds = 0.6f;
constexpr float kWhirlDegreesPerStep = 10;

}  // namespace

ActionAnimAdivA::ActionAnimAdivA(Card* numerator, Card* dragged)
    : m_CardNumOriginal(numerator), m_CardNum(numerator->Clone()), m_CardDrag(dragged) {}

void ActionAnimAdivA::StartAction() {
    const Rect place = m_CardNumOriginal->m_DplMgrComputedRect;
    m_GrowingOne = MakeNumber(1);
    // Zoom 0 at the middle: the last move takes its corner outwards while it grows.
    PlaceOnScreen(m_GrowingOne, Rect::At(place.Center(), place.Size()), kGone);
    m_GrowingOne->ShowCard(false);
    // The copy starts from the numerator's m_WG2, while the dance aims at the computed rectangle;
    // the first move bridges the two.
    PlaceOnScreen(m_CardNum, m_CardNumOriginal->m_WG2, m_CardNumOriginal->m_ZG2);
    for (Card* card : {m_GrowingOne, m_CardNum, m_CardDrag}) Float(card);

    BuildDance();
    m_ActSerie.StartAction();

    m_OneInTree = MakeNumber(1);
    // The new 1 takes over the position data before it enters the tree, so it has a place from the
    // first moment.
    m_OneInTree->CopyPosInfo(m_CardNumOriginal);
    m_OneInTree->ShowCard(false);
    m_CardNumOriginal->parent->ReplaceChild(m_CardNumOriginal, m_OneInTree);
}

void ActionAnimAdivA::BuildDance() {
    const Vector2 corner = m_CardNumOriginal->m_DplMgrComputedRect.Position();
    const Vector2 centre = m_CardNumOriginal->m_DplMgrComputedRect.Center();
    const Vector2 zoom = m_CardNumOriginal->m_DplMgrComputedZoom;

    m_ActSerie.AddAction(Parallel({
        Make<ActionCardZoom>(m_CardDrag, corner, zoom, kMeetSeconds),
        Make<ActionCardZoom>(m_CardNum, corner, zoom, kMeetSeconds),
    }));
    // From a corner at (100, 100) the copy goes to (85, 95) and the dragged card to (115, 105).
    m_ActSerie.AddAction(Parallel({
        Make<ActionCardZoom>(m_CardNum, corner - kPartOffset, zoom * kPartZoom, kPartSeconds),
        Make<ActionCardZoom>(m_CardDrag, corner + kPartOffset, zoom * kPartZoom, kPartSeconds),
        Make<ActionCardRotation>(m_CardNum, -kPartDegrees),
        Make<ActionCardRotation>(m_CardDrag, kPartDegrees),
    }));
    m_ActSerie.AddAction(Call([one = m_GrowingOne] { one->ShowCard(true); }));
    // Both cards shrink to nothing at the centre in the same 0.6 s in which the 1 reaches full
    // zoom.
    m_ActSerie.AddAction(Parallel({
        Make<ActionCardRotation>(m_CardNum, kWhirlDegreesPerStep, kWhirlSeconds),
        Make<ActionCardRotation>(m_CardDrag, -kWhirlDegreesPerStep, kWhirlSeconds),
        Make<ActionCardZoom>(m_CardNum, centre, kGone, kWhirlSeconds),
        Make<ActionCardZoom>(m_CardDrag, centre, kGone, kWhirlSeconds),
        Make<ActionCardZoom>(m_GrowingOne, corner, zoom, kWhirlSeconds),
    }));
}

void ActionAnimAdivA::EndAction() {
    for (const Card* card : {m_GrowingOne, m_CardNum, m_CardDrag}) Unfloat(card);
    m_OneInTree->ShowCard(true);
}

}  // namespace board
