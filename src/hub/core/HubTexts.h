#pragma once

namespace engine {
class Scene;
class SceneObject;
}  // namespace engine

namespace hub {

// Gives the canvases the hub's texts, in which their labels look up their keys.
// The first is for the first line of a scene's builder, the second for an object that stands already.
void UseHubTexts(engine::Scene& scene);
void UseHubTexts(engine::SceneObject& object);

}  // namespace hub
