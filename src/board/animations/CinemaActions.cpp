#include "board/animations/CinemaActions.h"

#include <utility>

#include "board/scenery/MthDecor.h"

namespace board {

void ActionCineStartAppear::StartAction() {
    if (MthDecor::instance) MthDecor::instance->InitCine(m_HideAvatar);
}

void ActionCineStartDisappear::StartAction() {
    if (MthDecor::instance) MthDecor::instance->CineStartDisappearing();
    m_DoAction = m_WaitForInvisible;
}

bool ActionCineStartDisappear::Step() {
    return MthDecor::instance && MthDecor::instance->AreCinemaBarsShown();
}

ActionAvatarSpeak::ActionAvatarSpeak(Speech speech, Ends ends, Avatar avatar)
    : m_Speech(std::move(speech)), m_WaitForTextEnd(ends == Ends::WithText), m_ShowAvatar(avatar == Avatar::Shown) {}

// The text always goes by its own clock too, so that it does not stay when a restart drops this action.
void ActionAvatarSpeak::StartAction() {
    MthDecorAvatar& avatar = MthDecorAvatar::GetInstance();
    avatar.m_ShowAvatar = m_ShowAvatar;
    avatar.SetText(m_Speech);
    m_DoAction = m_WaitForTextEnd;
    m_Clock.Restart();
}

void ActionAvatarSpeak::EndAction() {
    if (m_WaitForTextEnd) MthDecorAvatar::GetInstance().HideText();
}

}  // namespace board
