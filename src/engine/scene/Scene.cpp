/*
 * Makes a scene's objects, which Scenes then owns, and finds the container that serves them.
 */
#include "engine/scene/Scene.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"

namespace engine {

Container* Scene::FindContainer() const {
    return m_Container ? m_Container.get() : Scenes::Kept().m_Container.get();
}

SceneObject& Scene::CreateObject(std::string name) {
    SceneObject& object = Scenes::Adopt(std::make_unique<SceneObject>(SceneObject::Permit(), *this, std::move(name)));
    // Last hooks may still ask a dying scene for objects; these are destroyed at once.
    if (IsDestroyed()) {
        object.Destroy();
    }
    return object;
}

}  // namespace engine
