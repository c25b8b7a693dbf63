#pragma once

#include <concepts>
#include <memory>

#include "engine/scene/Ref.h"
#include "tutorials/MthTutoTextArrow.h"

namespace engine {
class SceneObject;
}

// The hand that teaches, in four short animations. A step fills one in and plays it in a HandSlot.
// A hand is put at a "hand point", which lies up and to the left of what it touches: half a card above a card's top
// left corner, it has its fingertip on that card and leaves the face to be seen.
namespace tutorials {

// From a hand point to the corner of the hand's picture, and to its fingertip.
inline constexpr engine::Vector2 m_TutoHandOffset{10, 30};
inline constexpr engine::Vector2 kFingertip = m_TutoHandOffset + engine::Vector2{42, 46};

// Rests, moves in a straight line and rests again: pointing, carrying a card, or swiping with a trail.
class MthTuto2MoveHandAnim final : public MthTutoTextArrow {
public:
    // In seconds: at rest, on the way, at rest again.
    void SetDurations(float rest, float way, float restAgain);

    bool DoAction() override;
    // Also takes the trail away.
    void EndAction() override;

    bool m_IsPointingHand = true;
    engine::Vector2 m_StartPos;
    engine::Vector2 m_EndPos;
    float m_IdlePhase1Duration = 0;
    float m_MvtPhase2Duration = 1;
    float m_IdlePhase3Duration = 0;
    const engine::Texture* m_TexCard = nullptr;  // the card that it carries
    engine::Vector2 m_TexOffsetPos;              // from the hand point
    engine::Vector2 m_TexZoom{1, 1};
    bool m_HasSwipeTrail = false;

private:
    void PrepareAction() override;
    void MoveTrail();

    engine::Ref<engine::SceneObject> m_SwipeTrail;
};

// Taps once or twice, with a sound and a word.
class MthTuto2ClickHandAnim final : public MthTutoTextArrow {
public:
    void StartAction() override { Show(State::ShowClickingHand); }
    bool DoAction() override;

    engine::Vector2 m_ClickPos;
    bool m_OptionDoubleClick = false;

private:
    enum class State { ShowClickingHand, ShowPointingHand, ShowClickingHand2 };

    void Show(State state);

    State m_State = State::ShowClickingHand;
};

// Points at one place and fades: left alone, out.
class MthTuto2FadePointingAnim final : public MthTutoTextArrow {
public:
    engine::Vector2 m_StartPos;
    float m_WaitBeforeFadeDuration = 0;
    float m_FadeDuration = 0.5f;
    float m_StartAlpha = 1;
    float m_EndAlpha = 0;

private:
    void PrepareAction() override;
};

// Points to the right and nudges, until it is ended. Its place is the corner of its picture.
class MthTuto2PayAttentionAnim final : public MthTutoTextArrow {
public:
    engine::Vector2 m_StartPos;

private:
    void PrepareAction() override;
};

// Holds the one hand that a step shows at a time, and sees to it that each is ended.
class HandSlot {
public:
    HandSlot() = default;
    HandSlot(const HandSlot&) = delete;
    ~HandSlot() { End(); }

    // Ends the present hand, and starts a new one that `fillIn` has set up.
    template <class Anim>
    void Play(std::invocable<Anim&> auto fillIn) {
        End();
        auto hand = std::make_unique<Anim>();
        fillIn(*hand);
        m_Hand = std::move(hand);
        m_Hand->StartAction();
    }
    // Answers whether there is a hand, and it has more to show.
    bool DoAction() { return m_Hand && m_Hand->DoAction(); }
    void OnGUI() const;
    void End();

private:
    std::unique_ptr<MthTutoTextArrow> m_Hand;
};

}  // namespace tutorials
