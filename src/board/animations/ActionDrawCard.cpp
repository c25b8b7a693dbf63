#include "board/animations/ActionDrawCard.h"

#include "equation/cards/Card.h"

namespace board {

using engine::Vector2;

ActionDrawCard::ActionDrawCard(equation::Card* card, Vector2 start, Vector2 end, Vector2 zoom, float seconds)
    : m_Card(card),
      m_LPosTarget{{.m_P = start, .m_Zoom = zoom}, {.m_P = end, .m_Zoom = zoom, .m_Time = seconds}},
      m_HowLong(seconds) {
    if (card) card->m_WL2.SetPosition({0, 0});
}

// The card may be drawn before its first step, and must not show at its old place then.
void ActionDrawCard::StartAction() {
    m_Clock.Restart();
    if (m_Card) TakePose();
}

bool ActionDrawCard::DoAction() {
    if (IsOver()) return false;
    TakePose();
    return true;
}

void ActionDrawCard::TakePose() {
    const actions::PosTarget pose = actions::SampleKeyFrames(m_LPosTarget, m_Clock.Elapsed());
    m_Alpha = pose.m_Alpha;
    m_Card->ComputeLocal();
    m_Card->ComputeGlobal(pose.m_Zoom, pose.m_P);
}

bool ActionDrawCard::OnGUI() {
    if (IsOver()) return false;
    m_Card->SetAlpha(m_Alpha);
    m_Card->DrawCard();
    return true;
}

}  // namespace board
