#include "board/history/ActionStamp.h"

#include <utility>

#include "board/history/CardLineHistory.h"
#include "engine/core/Time.h"
#include "equation/catalogue/DrawPicture.h"
#include "gui/app/AudioManager.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;

namespace {

constexpr Vector2 kFinishSize{300, 200};
constexpr float kBelowMiddle = 100;
constexpr float kSpeedGainPerStep = 0.1f;
constexpr float kProgressAtThud = 0.7f;
constexpr float kThudVolume = 5;

}  // namespace

bool ActionStamp::Step() {
    m_Speed += kSpeedGainPerStep;
    m_Timer += Time::DeltaTime();
    if (m_Timer * m_Speed > kProgressAtThud && !std::exchange(m_Done, true)) {
        gui::AudioManager::PlayClip2D("Sons/SndEff_Stamp", kThudVolume);
    }
    return !m_History.HasEndedLevel();
}

bool ActionStamp::OnGUI() {
    const Vector2 screen = gui::GUIUtility::IpadScreen();
    const Rect rect = Rect::Around(screen / 2 + Vector2{0, kBelowMiddle}, Lerp(screen, kFinishSize, m_Timer * m_Speed));
    equation::DrawPicture(rect, Texture::Load("Images/Fx/approuved"));
    return true;
}

}  // namespace board
