#include "tutorials/MthTutoCycle.h"

#include "equation/cards/Card.h"

namespace tutorials {

void MthTutoCycle::StartAction() {
    SetInGameMode();
    MthTutoControl::StartAction();
    if (m_CanDoAction) m_State = State::Intro;
}

bool MthTutoCycle::DoAction() {
    if (!MthTutoControl::DoAction()) return false;
    // The cards are still coming in. A search would fail, and free the competing moves before the lesson has begun.
    if (!m_IsEnabled) return true;
    if (m_State == State::Intro && !m_StartTime.Passed(m_DelayIntro)) return true;

    if (ComputeCanDoAction()) {
        Advance();
    } else if (m_State != State::InGame || m_StartTime.Passed(m_DelayBeforeNextAction)) {
        SetInGameMode();
    }
    return true;
}

void MthTutoCycle::Advance() {
    if (m_Hand.DoAction()) return;
    switch (m_State) {
    case State::Intro: return StartPointAndMoveHand();
    case State::PointAndMove: return StartGesture();
    case State::Gesture: return StartFade();
    case State::FadeOut: return SetInGameMode();
    case State::InGame:
        if (m_StartTime.Passed(m_DelayBeforeNextAction)) StartPointAndMoveHand();
    }
}

bool MthTutoCycle::OnGUI() {
    MthTutoControl::OnGUI();
    m_Hand.OnGUI();
    return true;
}

void MthTutoCycle::StartPointAndMoveHand() {
    m_State = State::PointAndMove;
    m_Hand.Play(MoveToCard(GetHandStartPos(), GetCardPosStart()));
}

void MthTutoCycle::StartGesture() {
    m_State = State::Gesture;
    m_GestureEnd = GetCardPosEnd();
    m_Hand.Play(MakeGesture());
}

void MthTutoCycle::StartFade() {
    m_State = State::FadeOut;
    m_Hand.Play(FadeOut(m_GestureEnd, m_WaitBeforeFadeDuration));
}

void MthTutoCycle::SetInGameMode() {
    m_State = State::InGame;
    m_StartTime.Restart();
    m_Hand.End();
    HideSlot();
}

void MthTutoCycle::AbortAll() {
    if (m_State != State::Intro) SetInGameMode();
}

Hand MthTutoCycle::Drag(const equation::Card* carried) const {
    return DragAndDrop(GetCardPosStart(), GetCardPosEnd(), carried, carried->GetGlobalPos() - GetCardPosStart());
}

}  // namespace tutorials
