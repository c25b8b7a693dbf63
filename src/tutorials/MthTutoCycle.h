#pragma once

#include "tutorials/MthTutoControl.h"
#include "tutorials/hand/Gestures.h"

namespace tutorials {

// The round that every demonstration makes: the hand points, shows the gesture, fades, and after a pause comes again
// for as long as the move is possible. A touch takes the hand away at once, and the pause begins when it ends.
// A step says which cards it wants (FindCardsForAction), where the gesture begins and ends, and what it looks like.
class MthTutoCycle : public MthTutoControl {
public:
    using MthTutoControl::MthTutoControl;

    void StartAction() override;
    bool DoAction() override;
    bool OnGUI() override;
    void AbortAll() override;

protected:
    enum class State { Intro, PointAndMove, Gesture, FadeOut, InGame };

    // These are asked only while the move is possible. Places are hand points.
    virtual engine::Vector2 GetCardPosStart() const = 0;
    virtual engine::Vector2 GetCardPosEnd() const { return GetCardPosStart(); }
    // Where the pointing hand comes from.
    virtual engine::Vector2 GetHandStartPos() const { return GetCardPosStart(); }
    // Whether it also shows how that move goes on once the player has half done it. Else it stays away until then.
    virtual bool LeadsOn(std::string_view /*halfDoneMove*/) const { return false; }
    // By one of the four below.
    virtual void ShowGesture() = 0;

    // The stations of the round, for a step that does more at one of them, or leaves one out.
    virtual void StartPointAndMoveHand();
    virtual void StartGesture();
    virtual void StartFade();
    virtual void SetInGameMode();

    // From start to end. It lifts a picture of that card from where the card lies.
    void StartDraggingHand(const equation::Card* carried);
    void StartSwipe();
    // At the start.
    void StartTappingAtPos();
    void StartDoubleTap();

    HandSlot m_Hand;
    State m_State = State::Intro;
    // In seconds.
    float m_DelayIntro = 2;
    float m_DelayBeforeNextAction = 1;
    float m_WaitBeforeFadeDuration = 0.5f;

private:
    void Advance();

    engine::Vector2 m_GestureEnd;
};

}  // namespace tutorials
