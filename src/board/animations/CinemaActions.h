#pragma once

#include "actions/ActionBase.h"
#include "actions/Stopwatch.h"
#include "board/scenery/MthDecorAvatar.h"

namespace board {

// Brings the decor's cinema bars in, and ends at once.
class ActionCineStartAppear : public actions::ActionBase {
public:
    explicit ActionCineStartAppear(bool hideAvatar = true) : m_HideAvatar(hideAvatar) {}

    void StartAction() override;
    bool DoAction() override { return false; }

private:
    bool m_HideAvatar;
};

// Sends the cinema bars away. It ends at once, or one step after they have gone.
class ActionCineStartDisappear : public actions::EndsOneStepLater<> {
public:
    explicit ActionCineStartDisappear(bool waitForInvisible) : m_WaitForInvisible(waitForInvisible) {}

    void StartAction() override;

private:
    bool Step() override;

    bool m_WaitForInvisible;
};

// Lets the avatar say a sentence for the speech's duration. It lasts that long, or ends at once and leaves it speaking.
class ActionAvatarSpeak : public actions::EndsOneStepLater<> {
public:
    enum class Ends { AtOnce, WithText };
    enum class Avatar { Hidden, Shown };

    ActionAvatarSpeak(Speech speech, Ends ends, Avatar avatar);

    void StartAction() override;
    void EndAction() override;

private:
    bool Step() override { return !m_Clock.Passed(m_Speech.duration); }

    Speech m_Speech;
    bool m_WaitForTextEnd;
    bool m_ShowAvatar;
    actions::Stopwatch m_Clock;
};

}  // namespace board
