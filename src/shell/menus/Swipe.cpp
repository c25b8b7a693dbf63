/*
 * Moves a menu's scroll value in two ways that take turns. While a press lasts, Follow sets the
 * value from the finger and measures its speed; after the release, Slide carries it on with that
 * speed and brings it back from beyond the ends.
 */
#include "shell/menus/Swipe.h"

#include "engine/core/Time.h"
#include "gui/input/MouseFingerAdv.h"
#include "gui/screen/GUIUtility.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;

constexpr float kOvershoot = 0.05f;
constexpr float kFarEnd = 1.02f;
constexpr double kPushBack = 0.001;

constexpr float m_TimeMaxClic = 0.2f;
constexpr float m_DistMaxClic = 80;

}  // namespace

void Swipe::ListenToAnyFinger() {
    MouseFingerAdv::m_EventRectForced = false;
    MouseFingerAdv::m_MasterFinger = MouseFingerAdv::kNoFinger;
}

float Swipe::Travel() const {
    // Needs a press. Start minus present makes travel to the left, or down, positive.
    const Vector2 travel = m_Press->position - MouseFingerAdv::InputPos();
    return m_Axis == Axis::Horizontal ? travel.x : travel.y;
}

std::optional<Swipe::Release> Swipe::Follow(const Conversion& convert) {
    if (MouseFingerAdv::InputButtonDown()) {
        m_Press = Press{MouseFingerAdv::InputPos(), Time::Now(), m_T};
        m_SliderUtility.SetStartingSlidePos(m_T);
        m_Speed = 0;
    }
    if (m_Press && MouseFingerAdv::InputButton()) {
        // Measured from where the press began, so errors do not add up over the frames.
        m_T = convert(Travel(), m_Press->t);
        m_SliderUtility.AddSlidePos(m_T);
        m_Speed = m_SliderUtility.ComputeSpeed();
    }
    if (!MouseFingerAdv::InputButtonUp()) return std::nullopt;

    std::optional<Release> release;
    // A release whose press began on an earlier screen yields no answer, but still frees the
    // finger below.
    if (m_Press) {
        const bool isStill = std::abs(Travel()) < m_DistMaxClic * GUIUtility::AdaptScreenHeightFactor();
        release = {MouseFingerAdv::InputPos(), m_T - m_Press->t,
                   isStill && Time::Now() - m_Press->time < m_TimeMaxClic};
    }
    m_Press.reset();
    MouseFingerAdv::m_MasterFinger = MouseFingerAdv::kNoFinger;
    return release;
}

void Swipe::Slide() {
    if (m_Press) return;
    // Noted before the move, to recognise the step that comes back inside.
    const bool wasBeyondAnEnd = m_T < 0 || m_T > kFarEnd;
    m_T = Clamp(static_cast<float>(m_T + m_Speed), -kOvershoot, 1 + kOvershoot);
    m_Speed *= m_SpeedKept;
    if (m_T < 0) {
        // Set, not added, so the return is steady: from -0.05 it takes about 50 steps.
        m_Speed = kPushBack;
    } else if (m_T > kFarEnd) {
        m_Speed -= kPushBack;
    } else if (wasBeyondAnEnd) {
        // With little friction, the push would carry the only open island of a new player out of sight.
        m_Speed = 0;
    }
}

}  // namespace shell
