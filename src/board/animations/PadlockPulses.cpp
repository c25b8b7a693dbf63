/*
 * Draws a padlock whose size follows a sine of the time summed up in Step, and draws nothing once
 * the action is over.
 */
#include "board/animations/PadlockPulses.h"

#include <cmath>

#include "engine/core/Time.h"
#include "engine/imgui/GUI.h"
#include "gui/math/GeometryUtility.h"

namespace board {

using namespace engine;

void ActionPadlockPulse::StartAction() {
    // Resetting both fields lets the same action be started again.
    m_DoAction = true;
    m_Elapsed = 0;
}

bool ActionPadlockPulse::Step() {
    m_Elapsed += Time::DeltaTime();
    return m_Elapsed <= m_Duration;
}

bool ActionPadlockPulse::OnGUI() {
    constexpr float kRadiansPerSecond = 7;
    if (!m_DoAction) return false;
    // It starts at half size, is full after about 0.22 s and repeats about every 0.9 s.
    const float size = 0.5f + 0.5f * std::sin(kRadiansPerSecond * m_Elapsed);
    GUI::DrawTexture(gui::GeometryUtility::ZoomRect(m_RLock, size), Texture::Load("Images/Fx/cadenas"));
    return true;
}

}  // namespace board
