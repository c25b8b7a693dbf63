#include "actions/ActionParticle.h"

#include <utility>

#include "engine/scene/SceneObject.h"
#include "gui/screen/GUIUtility.h"
#include "gui/screen/ScreenManager.h"

namespace actions {

using namespace engine;

namespace {

// The world has its origin in the middle of the screen, y up, and this much of it shows from top to bottom.
constexpr float kWorldHeight = 11.4f;

Vector3 ToWorld(Vector2 point) {
    const Vector2 standard = gui::ScreenManager::ScreenStandard().Size();
    const Vector2 device = gui::GUIUtility::DeviceSize();
    return {(point.x / standard.x - 0.5f) * kWorldHeight * device.x / device.y,
            (0.5f - point.y / standard.y) * kWorldHeight, 0};
}

}  // namespace

ActionParticle::ActionParticle(Ref<ParticleSystem> emitter, float seconds, Vector2 centre)
    : m_Emitter(std::move(emitter)), m_HowLong(seconds), m_Center(ToWorld(centre)) {}

void ActionParticle::StartAction() {
    m_Clock.Restart();
    if (!m_Emitter) return;
    m_Emitter->Object().m_LocalPosition = m_Center;
    m_Emitter->Play();
}

bool ActionParticle::DoAction() {
    if (!m_Clock.Passed(m_HowLong)) return true;
    EndAction();
    return false;
}

void ActionParticle::EndAction() {
    if (m_Emitter) m_Emitter->Stop();
}

}  // namespace actions
