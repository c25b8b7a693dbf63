#pragma once

#include <string_view>

namespace engine {
class GUITexture;
class Scene;
class Texture;
}  // namespace engine

namespace board {

// The objects by which the effects find their places in a play scene.
namespace SceneryName {
inline constexpr std::string_view kBackground = "Fond";
inline constexpr std::string_view kBackgroundFade = "FondFade";
inline constexpr std::string_view kCrackPlane = "DataMisc/FxCrackPlane";
// The parent of all halos and emitters.
inline constexpr std::string_view kBoxEffects = "ParticleCaisseAll";
// The emitter that the boxes' emitters are modelled on.
inline constexpr std::string_view kBoxSparks = "ParticleCaisseSeule";
// The emitter of the win; without it a win has no radar.
inline constexpr std::string_view kWinSparks = "ParticleCaisse";
// The emitters for an ending that marks the player's right and wrong terms.
inline constexpr std::string_view kRightSparks = "ParticleWin";
inline constexpr std::string_view kWrongSparks = "ParticleLoose";
}  // namespace SceneryName

// For the builder of a play scene: adds the camera, all the objects above and the bubbles' burst.
// Call it before making the play screen's own object.
void FurnishPlayScene(engine::Scene& scene);

// The picture element of that object, or none.
engine::GUITexture* FindScreenPicture(std::string_view name);

// What grows at the two edges of a place. It keeps its shape on any screen. Either may be missing.
void DrawForegrounds(const engine::Texture* left, const engine::Texture* right);

}  // namespace board
