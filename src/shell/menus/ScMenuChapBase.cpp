#include "shell/menus/ScMenuChapBase.h"

#include "engine/core/Time.h"
#include "gui/input/MouseFingerAdv.h"
#include "gui/screen/GUIUtility.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;

constexpr float kOvershoot = 0.05f;
constexpr float kRightEnd = 1.02f;
constexpr double kSpeedKept = 0.999;
constexpr double kPushBack = 0.001;

}  // namespace

float ScMenuChapBase::ConvertXToT(float travel, float t0) const {
    return travel / GUIUtility::DeviceSize().x + t0;
}

void ScMenuChapBase::UpdateMouse() {
    if (MouseFingerAdv::InputButtonDown()) {
        m_Press = Press{MouseFingerAdv::InputPos(), Time::Now(), m_T};
        m_SliderUtility.SetStartingSlidePos(m_T);
        m_vx = 0;
    }
    if (m_Press && MouseFingerAdv::InputButton()) {
        m_T = ConvertXToT(m_Press->position.x - MouseFingerAdv::InputPos().x, m_Press->t);
        m_SliderUtility.AddSlidePos(m_T);
        m_vx = m_SliderUtility.ComputeSpeed();
    }
}

void ScMenuChapBase::RecomputeOffsetAndSpeed() {
    const bool wasBeyondAnEnd = m_T < 0 || m_T > kRightEnd;
    m_T = Clamp(static_cast<float>(m_T + m_vx), -kOvershoot, 1 + kOvershoot);
    m_vx *= kSpeedKept;
    if (m_T < 0) {
        m_vx = kPushBack;
    } else if (m_T > kRightEnd) {
        m_vx -= kPushBack;
    } else if (wasBeyondAnEnd) {
        // With so little friction, the push would carry the only open island of a new player out of sight.
        m_vx = 0;
    }
}

}  // namespace shell
