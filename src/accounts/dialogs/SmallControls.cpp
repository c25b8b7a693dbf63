#include "accounts/dialogs/SmallControls.h"

#include "engine/app/Application.h"
#include "engine/core/Time.h"
#include "framework/kit/Motion.h"

namespace accounts {

using namespace engine;

void ButtonPunchScale::Start() {
    if (!button) button = Object().GetComponent<Button>();
    if (!button) return;
    button->onClick.Add(*this, [this] { framework::kit::Punch(Object(), {scaleBump, duration, vibrato, elasticity}); });
}

void TimedButton::OnPointerDown(const PointerData&) {
    m_PointerDown = true;
    TimerStart(*this);
}

void TimedButton::OnPointerUp(const PointerData&) {
    if (m_Elapsed >= duration) return;
    m_PointerDown = false;
    TimerReset(*this);
}

void TimedButton::Update() {
    m_Elapsed = Clamp(m_Elapsed + (m_PointerDown ? 1 : -1) * Time::DeltaTime(), 0, duration);
    const bool fires = m_PointerDown && m_Elapsed >= duration && !m_Fired;
    if (fires) {
        m_Fired = !resetOnEnd;
        if (resetOnEnd) {
            m_PointerDown = false;
            m_Elapsed = 0;
        }
    }
    if (background) background->fillAmount = m_Elapsed / duration;
    if (fires) TimerEnd(*this);
}

void AppQuitUtility::Quit() {
    Application::Quit();
}

void AppQuitButtonController::Start() {
    if (button) button->onClick.Add(*this, [] { AppQuitUtility::Quit(); });
}

}  // namespace accounts
