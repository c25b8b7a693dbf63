#pragma once

#include <vector>

#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"

namespace hub {

// Keeps all that lies below its object turning, each piece a little unsteadily.
class LaunchpadConfetti : public engine::Component {
protected:
    void OnCreate() override { Collect(Object()); }
    void Update() override {
        for (const auto& piece : confettis) {
            if (piece) piece->m_LocalRotation += 1 + engine::Random::Value();
        }
    }

private:
    void Collect(const engine::SceneObject& parent) {
        for (engine::SceneObject* child : parent.Children()) {
            confettis.emplace_back(*child);
            Collect(*child);
        }
    }

    std::vector<engine::Ref<engine::SceneObject>> confettis;
};

}  // namespace hub
