#pragma once

#include "actions/ActionBase.h"
#include "actions/Stopwatch.h"
#include "engine/core/Geometry.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/scene/Ref.h"

namespace actions {

// Moves a particle emitter to a point of the reference screen and lets it play for a while.
// The particles that are on their way by then live to their end. For scenes to come; none of today plays it.
class ActionParticle : public ActionBase {
public:
    ActionParticle(engine::Ref<engine::ParticleSystem> emitter, float seconds, engine::Vector2 centre);

    void StartAction() override;
    bool DoAction() override;
    void EndAction() override;

private:
    engine::Ref<engine::ParticleSystem> m_Emitter;
    float m_HowLong;
    engine::Vector3 m_Center;
    Stopwatch m_Clock;
};

}  // namespace actions
