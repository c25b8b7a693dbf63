/*
 * Slides the bars by a state and a clock that Enter restarts. DoAction turns the time since then
 * into an extent between 0 and 1, and OnGUI only scales that extent to the screen, so drawing
 * never moves the bars on.
 */
#include "actions/ActionFakeCinemaScreen.h"

#include "engine/graphics/Screen.h"
#include "engine/imgui/GUI.h"

namespace actions {

using namespace engine;

namespace {

constexpr float kSlideSeconds = 1;
// On a screen 1080 high each bar is 135 high when fully in, and 67.5 halfway through the slide.
constexpr int kBarsPerScreenHeight = 8;

}  // namespace

void ActionFakeCinemaScreen::Enter(State state) {
    m_State = state;
    m_Clock.Restart();
}

void ActionFakeCinemaScreen::StartAction() {
    m_Extent = 0;
    Enter(State::Appearing);
}

bool ActionFakeCinemaScreen::DoAction() {
    if (m_State == State::Appearing) {
        m_Extent = m_Clock.Progress(kSlideSeconds);
        if (m_Clock.Passed(kSlideSeconds)) m_State = State::Visible;
    } else if (m_State == State::Disappearing) {
        m_Extent = 1 - m_Clock.Progress(kSlideSeconds);
        if (m_Clock.Passed(kSlideSeconds)) m_State = State::Invisible;
    }
    return m_State != State::Invisible;
}

bool ActionFakeCinemaScreen::OnGUI() {
    if (m_State == State::Invisible) return false;
    const Vector2 screen = Screen::Size();
    const float height = m_Extent * static_cast<float>(Screen::Height() / kBarsPerScreenHeight);
    const GUIScope scope(Color::White());
    GUI::FillRect({0, 0, screen.x, height}, Color::Black());
    GUI::FillRect({0, screen.y - height, screen.x, height}, Color::Black());
    return true;
}

}  // namespace actions
