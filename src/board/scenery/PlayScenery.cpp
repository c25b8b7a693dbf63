#include "board/scenery/PlayScenery.h"

#include <string>

#include "board/scenery/BubbleBurst.h"
#include "board/scenery/FxCrack.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/GUITexture.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "gui/screen/EffectSpace.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;

namespace {

// Both lie beneath all meshes and particles, which are at depth 0.
constexpr float kBackgroundDepth = -20;
constexpr float kFadeDepth = -10;
// Multiplies the background. Like every shadow in the art it leans towards violet.
constexpr Color kCrackShade{0.6f, 0.54f, 0.68f, 1};

GUITexture& AddScreenPicture(Scene& scene, std::string_view name, float depth) {
    SceneObject& object = scene.CreateObject(std::string{name});
    object.m_LocalPosition = {0.5f, 0.5f, depth};
    return GUITexture::AddTo(object, nullptr, {});
}

void AddCrackPlane(Scene& scene) {
    SceneObject& plane = scene.CreateObject("DataMisc").CreateChild("FxCrackPlane");
    plane.AddComponent<MeshRenderer>(Material{.color = kCrackShade, .renderQueue = Material::kDefaultRenderQueue - 1});
    plane.AddComponent<FxCrack>();
}

// Few and slow: they drift out from behind a card, and must not draw the eye from the equation.
void AddEmitter(Scene& scene, std::string_view name, Color tint = Color::White()) {
    const ParticleSettings settings{.rate = 9,
                                    .maxParticles = 40,
                                    .radius = 0.55f,
                                    .lifetime = {1.6f, 2.2f},
                                    .speed = {0.35f, 0.55f},
                                    .size = {0.3f, 0.48f},
                                    .acceleration = {0, 0.08f},
                                    .endSizeFactor = 0.45f,
                                    .fadeIn = 0.15f,
                                    .fadeOut = 0.45f,
                                    .playOnStart = false};
    const Material spark{.mainTexture = Texture::Load("Anims/FxBox/Spark"), .color = tint.WithAlpha(0.8f)};
    scene.CreateObject(std::string{name}).AddComponent<ParticleSystem>(settings, spark);
}

}  // namespace

void FurnishPlayScene(Scene& scene) {
    scene.CreateObject("Main Camera").AddComponent<Camera>().m_OrthographicSize = gui::kEffectSpaceHeight / 2;
    AddScreenPicture(scene, SceneryName::kBackground, kBackgroundDepth);
    AddScreenPicture(scene, SceneryName::kBackgroundFade, kFadeDepth).SetEnabled(false);
    AddCrackPlane(scene);
    scene.CreateObject(std::string{SceneryName::kBoxEffects});
    AddEmitter(scene, SceneryName::kBoxSparks);
    AddEmitter(scene, SceneryName::kWinSparks);
    AddEmitter(scene, SceneryName::kRightSparks);
    AddEmitter(scene, SceneryName::kWrongSparks, kCrackShade);
    FurnishBubbleBurst(scene);
}

void DrawForegrounds(const Texture* left, const Texture* right) {
    const Vector2 screen = Screen::Size();
    const auto sizeOf = [&](const Texture* picture) {
        return picture->Size() * (screen.y / gui::GUIUtility::RefScreen.y);
    };
    if (right) GUI::DrawTexture(Rect::At({screen.x - sizeOf(right).x, 0}, sizeOf(right)), right);
    if (left) GUI::DrawTexture(Rect::At({}, sizeOf(left)), left);
}

GUITexture* FindScreenPicture(std::string_view name) {
    const SceneObject* object = SceneObject::Find(name);
    return object ? object->GetComponent<GUITexture>() : nullptr;
}

}  // namespace board
