#include "framework/core/SceneField.h"

#include "engine/scene/Scenes.h"

namespace framework {

engine::Scene* SceneField::Scene() const {
    return engine::Scenes::Find(m_SceneName);
}

}  // namespace framework
