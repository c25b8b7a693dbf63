#pragma once

#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"

namespace shell {

// Lets its object wander sideways and in depth, without aim or bounds.
class Firefly final : public engine::Component {
public:
    float nervous = 0.8f;

private:
    void FixedUpdate() override {
        const auto step = [] { return engine::Random::Range(-0.2f, 0.2f); };
        Object().m_LocalPosition = Object().m_LocalPosition + engine::Vector3{step(), 0, step()} * nervous;
    }
};

}  // namespace shell
