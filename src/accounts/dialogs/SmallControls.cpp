/*
 * Small behaviours for buttons: a knock on click, a hold-to-fire timer, a fullscreen switch and a
 * quit button. Apart from the timer, which works from pointer events and its update per frame,
 * they hook into a button's click when they start.
 */
#include "accounts/dialogs/SmallControls.h"

#include "engine/app/Application.h"
#include "engine/core/Time.h"
#include "engine/graphics/Display.h"
#include "engine/tasks/Waits.h"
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
    // Once full, letting go changes nothing: the pointer still counts as down, so the bar doesn't
    // drain.
    if (m_Elapsed >= duration) return;
    m_PointerDown = false;
    TimerReset(*this);
}

void TimedButton::Update() {
    // With a duration of 2, holding for 0.5 seconds gives 0.5, and letting go then takes another
    // 0.5 seconds to drain to 0.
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
    // Comes last, so that a listener finds the timer's state and picture already settled.
    if (fires) TimerEnd(*this);
}

void FullScreenToggle::Start() {
    if (!IsSupported()) Object().SetActive(false);
    if (button) button->onClick.Add(*this, [this] { Toggle(); });
}

Task<> FullScreenToggle::Toggle() {
    Display::SetFullscreen(!Display::IsFullscreen());
    for (int frame = 0; frame < 2; ++frame) co_await EndOfFrame();
    // Read back after the two frames, so the corners show the mode the display is really in.
    const float scale = Display::IsFullscreen() ? -1 : 1;
    for (const Ref<SceneObject>& corner : corners) corner->m_LocalScale = {scale, scale, scale};
}

void AppQuitUtility::Quit() {
    Application::Quit();
}

void AppQuitButtonController::Start() {
    if (button) button->onClick.Add(*this, [] { AppQuitUtility::Quit(); });
}

}  // namespace accounts
