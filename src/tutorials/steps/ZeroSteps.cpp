// The first lessons: zeros go at a tap, on both sides, and the box wants to be alone.

#include "board/animations/Announcements.h"
#include "gui/app/AppStatusManager.h"
#include "gui/text/TextManager.h"
#include "tutorials/steps/Step.h"

namespace tutorials {
namespace {

using namespace board;
using namespace equation;
using engine::Vector2;

// Fades in on the first zero of the left side, taps it and fades out, every second for as long as there is one.
// It announces nothing and takes no move away: there is no other yet.
class MthTuto2Kill0s final : public MthTutoBase {
public:
    MthTuto2Kill0s() : MthTutoBase(Type::InGameInfo) {}

    void StartAction() override { Pause(m_DelayIntro); }

    void SetEnabled(bool enabled) override {
        MthTutoBase::SetEnabled(enabled);
        AbortAll();
    }

    void AbortAll() override { Pause(m_RemindTimer); }

    bool DoAction() override {
        if (!m_IsEnabled) return false;
        if (IsPlayerTouching()) {
            AbortAll();
            return false;
        }
        if (!m_Hand.DoAction()) Advance();
        return true;
    }

    bool OnGUI() override {
        m_Hand.OnGUI();
        return m_IsEnabled;
    }

private:
    enum class State { InGame, FadeIn, PointAndMove, Click, FadeOut };

    static constexpr float m_DelayIntro = 6;
    static constexpr float kSecondsBetweenReminders = 1;

    void Advance() {
        switch (m_State) {
        case State::InGame: return Remind();
        case State::FadeIn: return StartMoveHand();
        case State::PointAndMove: return StartClickHand();
        case State::Click: return StartFadeOut();
        case State::FadeOut: return Pause(m_RemindTimer);
        }
    }

    void Remind() {
        if (!m_StartTime.Passed(m_Pause)) return;
        m_RemindTimer = kSecondsBetweenReminders;
        const CardList zeros = NumbersIn(LeftSide(), 0);
        if (zeros.empty()) return Pause(m_RemindTimer);
        m_CardZeroPos = TopOf(zeros.front());
        StartFadeIn();
    }

    void StartFadeIn() {
        m_State = State::FadeIn;
        m_Hand.Play<MthTuto2FadePointingAnim>([&](auto& hand) {
            hand.m_StartPos = m_CardZeroPos;
            hand.m_StartAlpha = 0;
            hand.m_EndAlpha = 1;
        });
    }

    void StartMoveHand() {
        m_State = State::PointAndMove;
        m_Hand.Play<MthTuto2MoveHandAnim>([&](auto& hand) { SetMoveToCardParams(hand, m_CardZeroPos, m_CardZeroPos); });
    }

    void StartClickHand() {
        m_State = State::Click;
        const auto setTaps = gui::AppStatusManager::UseDoubleClickControl ? SetDoubleTapParams : SetSimpleTapParams;
        m_Hand.Play<MthTuto2ClickHandAnim>([&](auto& hand) { setTaps(hand, m_CardZeroPos); });
    }

    void StartFadeOut() {
        m_State = State::FadeOut;
        m_Hand.Play<MthTuto2FadePointingAnim>([&](auto& hand) { hand.m_StartPos = m_CardZeroPos; });
    }

    void Pause(float seconds) {
        m_State = State::InGame;
        m_Pause = seconds;
        m_StartTime.Restart();
        m_Hand.End();
    }

    State m_State = State::InGame;
    HandSlot m_Hand;
    Vector2 m_CardZeroPos;
    float m_RemindTimer = 0;  // the first reminder comes at once
    float m_Pause = 0;
};

// Asks in words, until the left side is down to one zero; then a hand points at the right side's, until that has none.
class MthTuto2CleanBothSides final : public MthTutoTextArrow {
public:
    void StartAction() override {
        Clear();
        AddText(Note("MthTutoCleanBothSides", OnThisScreen({550, 90})));
        MthTutoTextArrow::StartAction();
        m_ZeroKilled = false;
    }

    bool DoAction() override {
        m_Hand.DoAction();
        // While the step is held back the zero has no place yet.
        if (m_ZeroKilled || !m_IsEnabled) return true;
        if (CountZeros(RightSide()) == 0) {
            m_ZeroKilled = true;
            Clear();
            m_Hand.End();
        } else if (!m_PayAttentionDisplayed && CountZeros(LeftSide()) == 1) {
            m_PayAttentionDisplayed = true;
            Clear();
            StartPayAttention();
        }
        return true;
    }

    bool OnGUI() override {
        MthTutoTextArrow::OnGUI();
        m_Hand.OnGUI();
        return true;
    }

private:
    // From the corner of its picture to just beyond its fingertip.
    static constexpr Vector2 kReachOfAttentionHand{132, 50};

    void StartPayAttention() {
        const Vector2 zero = Beside(NumbersIn(RightSide(), 0).front(), 0, 0.5f);
        m_Hand.Play<MthTuto2PayAttentionAnim>([&](auto& hand) { hand.m_StartPos = zero - kReachOfAttentionHand; });
    }

    HandSlot m_Hand;
    bool m_ZeroKilled = false;
    bool m_PayAttentionDisplayed = false;
};

// The box says what it wants, until the player taps the words away or the number of zeros changes.
class MthTutoGoal2 final : public MthTutoControl {
public:
    MthTutoGoal2() { m_ShowNewPowerMsg = false; }

    void StartAction() override {
        m_ActBulle.reset();
        m_HasSpoken = false;
        MthTutoControl::StartAction();
    }

    bool DoAction() override {
        // While the step is held back the board has no layout yet, and the bubble no place.
        if (!MthTutoControl::DoAction() || !m_IsEnabled) return false;
        if (!std::exchange(m_HasSpoken, true)) Speak();
        if (m_ActBulle && !(ComputeCanDoAction() && m_ActBulle->DoAction())) m_ActBulle.reset();
        return m_ActBulle != nullptr;
    }

    bool OnGUI() override { return m_ActBulle && m_ActBulle->OnGUI(); }

private:
    static int GetNbZeroOnBoar() { return CountZeros(LeftSide()) + CountZeros(RightSide()); }

    bool FindCardsForAction() override { return GetNbZeroOnBoar() == m_NbZero; }

    void Speak() {
        m_NbZero = GetNbZeroOnBoar();
        m_ActBulle = std::make_unique<ActionBulleTuto>(gui::TextManager::Instance().Get("Tuto2.BulleLvl5"),
                                                       ActionBulleTuto::kUntilTap);
        m_ActBulle->StartAction();
    }

    std::unique_ptr<ActionBulleTuto> m_ActBulle;
    bool m_HasSpoken = false;
    int m_NbZero = 0;
};

const TutoRegistration<MthTuto2Kill0s> kill0s{"MthTutoKill0s"};
const TutoRegistration<MthTuto2CleanBothSides> cleanBothSides{"MthTutoCleanBothSides"};
const TutoRegistration<MthTutoGoal2> goal{"MthTutoGoal2"};

}  // namespace
}  // namespace tutorials
