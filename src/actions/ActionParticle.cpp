/*
 * Plays an emitter at a fixed place for a set time, then stops it. The emitter is tested at each
 * use, so without one the action still lasts its full time.
 */
#include "actions/ActionParticle.h"

#include <utility>

#include "engine/scene/SceneObject.h"
#include "gui/screen/EffectSpace.h"

namespace actions {

using namespace engine;

ActionParticle::ActionParticle(Ref<ParticleSystem> emitter, float seconds, Vector2 centre)
    : m_Emitter(std::move(emitter)), m_HowLong(seconds), m_Center(gui::ParticuleV2ToV3(centre)) {}

void ActionParticle::StartAction() {
    m_Clock.Restart();
    if (!m_Emitter) return;
    // Moved before Play, so that no particle starts from the old place.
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
