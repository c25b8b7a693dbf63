/*
 * Slides factors by writing a fraction of the card's size into its m_PercentMvtBehind fields, once
 * per step, from a stopwatch's progress. A leaving card goes from 0 to its full size away and is
 * then removed from its parent; an arriving one goes from a full size away to 0. The refusal
 * leaves those fractions alone and shakes only the card's graphic offset.
 */
#include "board/animations/FactorSlides.h"

#include <cmath>

#include "equation/cards/CardCapsule.h"

namespace board {

using namespace engine;
using namespace equation;

namespace {

constexpr float kShakeSeconds = 0.35f;
constexpr float kShakeAmplitude = 20;
constexpr float kShakeSwings = 6;
constexpr float kShakeDamping = 3;

// `distance` is in sizes of the card, counted along `direction`.
void SetSlide(Card* card, SlideDirection direction, float distance) {
    // Up and Left are negative because y grows downwards and x to the right. Only one axis is
    // written; PutBehind has to clear the other beforehand, or a remainder of an earlier slide
    // would stay.
    switch (direction) {
    case SlideDirection::Up: card->m_PercentMvtBehindY = -distance; break;
    case SlideDirection::Down: card->m_PercentMvtBehindY = distance; break;
    case SlideDirection::Left: card->m_PercentMvtBehindX = -distance; break;
    case SlideDirection::Right: card->m_PercentMvtBehindX = distance; break;
    }
}

void PutBehind(Card* card) {
    card->m_IsBehind = true;
    card->m_PercentMvtBehindX = card->m_PercentMvtBehindY = 0;
}

}  // namespace

ActionAnimKill1::ActionAnimKill1(Card* card, Direction direction, float seconds)
    : ActionCardBase(card), m_Direction(direction), m_HowLong(seconds), m_Zoom(card->m_ZL2) {}

void ActionAnimKill1::StartAction() {
    // A card without a parent has no product to hold a gap open, so it slides itself, without a
    // capsule.
    m_Capsule = m_Card->parent ? MakeCard<CardCapsule>(m_Card) : nullptr;
    m_ManipulatedCard = m_Capsule ? m_Capsule : m_Card;
    PutBehind(m_ManipulatedCard);
    m_ManipulatedCard->SetAlpha(1);
    m_Clock.Restart();
}

bool ActionAnimKill1::DoAction() {
    const float progress = m_Clock.Progress(m_HowLong);
    SetSlide(m_ManipulatedCard, m_Direction, progress);
    m_Card->SetAlpha(1 - progress);
    // The zoom from construction is put back at each step, against whatever changes it during the
    // slide.
    m_Card->m_ZL2 = m_Zoom;
    if (progress < 1) return true;

    // The capsule has to go before the card's parent is read, since it stands between the card and
    // its product.
    if (m_Capsule) m_Capsule->Destroy();
    if (m_Card->parent) m_Card->parent->RemoveChild(m_Card);
    return false;
}

ActionAnimAppears1::ActionAnimAppears1(Card* card, Direction direction, float seconds, Fade fade)
    : ActionCardBase(card), m_ZoomStart(card->m_ZL2), m_Direction(direction), m_HowLong(seconds), m_Fade(fade) {}

void ActionAnimAppears1::StartAction() {
    PutBehind(m_Card);
    Slide(0);
    m_Clock.Restart();
}

bool ActionAnimAppears1::DoAction() {
    const float progress = m_Clock.Progress(m_HowLong);
    Slide(progress);
    // The last step no longer forces the zoom, which leaves the card free to take another.
    if (progress >= 1) return false;
    m_Card->m_ZL2 = m_ZoomStart;
    return true;
}

void ActionAnimAppears1::Slide(float progress) {
    // Sliding Right at progress 0.25 gives -0.75: the card is still three quarters of its width
    // left of its place.
    SetSlide(m_Card, m_Direction, progress - 1);
    if (m_Fade == Fade::In) m_Card->SetAlpha(progress);
}

void ActionAnimKill1Forbidden::StartAction() {
    m_Card->m_IsBehind = true;
    m_Clock.Restart();
}

bool ActionAnimKill1Forbidden::DoAction() {
    const float progress = m_Clock.Progress(kShakeSeconds);
    const bool shaking = progress < 1;
    // A sine that dies away. At progress 1/24 the first swing peaks: the sine is 1, the damping
    // exp(-0.125) is about 0.88, and the offset about 17.6.
    const float swing = std::sin(2 * kPi * kShakeSwings * progress) * std::exp(-kShakeDamping * progress);
    // The final step writes exactly 0, so that no rest of the swing shifts the card for good.
    m_Card->m_GraphicDecalage.x = shaking ? kShakeAmplitude * swing : 0;
    return shaking;
}

}  // namespace board
