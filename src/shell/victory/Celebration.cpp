#include "shell/victory/Celebration.h"

#include <fmt/core.h>

#include "engine/core/Time.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "gui/app/AudioManager.h"
#include "gui/screen/GUIUtility.h"
#include "shell/menus/Lettering.h"

namespace shell {
namespace {

using namespace engine;
using namespace gui;

constexpr float kSecondsToCalmDown = 0.6f;
constexpr float kBounceSpeed = 6;
constexpr float kHalfSwings = 5;
constexpr float m_HaloAppearsDuration = 1;

// Keeps the screen picture of its object over the whole window.
class WindowFiller final : public Component {
    void OnCreate() override { LateUpdate(); }
    void LateUpdate() override {
        Object().GetComponent<GUITexture>()->pixelInset = Rect::At({}, GUIUtility::DeviceSize());
    }
};

}  // namespace

std::string SmallCreature(int chapter, int stage) {
    return fmt::format("SkelksDemi/L{}_0{}", chapter, stage);
}

float Excitement(float seconds) {
    // It ends, so that a screen which is left standing has nothing to repaint.
    const float left = std::exp(-seconds / kSecondsToCalmDown);
    return left < 1e-4f ? 0 : left;
}

float Bounce(float seconds) {
    // Later swings are too small to see, and so slow that the picture would be drawn anew at each turn.
    if (kBounceSpeed * seconds > kHalfSwings * kPi) return 1;
    return 1 + Excitement(seconds) * std::sin(-kBounceSpeed * seconds);
}

void PlaceBackdrop(SceneObject& object, std::string_view path) {
    GUITexture::AddTo(object, Texture::Load(path), {});
    object.AddComponent<WindowFiller>();
}

void PlaceStage(Scene& scene, const std::string& skyName, int chapter) {
    PlaceBackdrop(scene.CreateObject(skyName), fmt::format("Scenes/ScVictory/Sky{}", chapter));
    PlacePanorama(scene.CreateObject("Stage"), fmt::format("Scenes/ScVictory/Stage{}", chapter), 3);
}

GUITexture& AddCreature(Scene& scene, const std::string& name, const Texture* picture) {
    SceneObject& object = scene.CreateObject(name);
    object.m_LocalPosition = {kCenter.x, kCenter.y, 5};
    GUITexture& creature = GUITexture::AddTo(object, picture, {-1, -1, 2, 2});
    creature.SetEnabled(false);
    return creature;
}

ButtonPtr AddNextButton(std::string name, const Spot& spot) {
    const Texture* const picture = Texture::Load("Images/MenuWin2/BtnSuivant");
    const auto button = std::make_shared<CVButton>(std::move(name), Vector2{}, Vector2{}, picture);
    button->BTUpdate.Add(*button, [spot, &self = *button] {
        const Rect place = Rect::Around(RectOf(spot).Center(), SizeOf(self.m_Texture) * Unit());
        const Rect reference = GUIUtility::AdaptScreenToIpadR(place);
        self.m_BtPixelInset = reference.Center();
        self.m_Size = reference.Size();
    });
    ButtonManager::Instance().AddButton(button);
    return button;
}

float VictoryScreen::Seconds() const {
    return Time::Now() - m_StartTime;
}

void VictoryScreen::Celebrate(GUITexture& halo, std::string_view sound) {
    m_Halo = halo;
    m_Halo->color.a = 0;
    m_AgeGatePopUp = AgeGatePopUp::AddTo(Object().GetScene());
    m_StartTime = Time::Now();
    AudioManager::PlayClip2D(sound);
}

void VictoryScreen::FadeHaloIn() {
    m_Halo->color.a = GUITexture::kPlainColor.a * Clamp01((Seconds() - m_HaloAppearDelay) / m_HaloAppearsDuration);
}

void VictoryScreen::Update() {
    if (m_IsFrozen) return;
    if (m_AgeGatePopUp->IsOpened()) {
        UpdateScWin();
        if (IsUserTriggersBack()) m_AgeGatePopUp->Reset();
    } else if (!InternalUpdate()) {
        UpdateScWin();
        HandleClicks();
    }
}

}  // namespace shell
