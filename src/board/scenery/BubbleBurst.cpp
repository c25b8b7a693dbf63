/*
 * Shows drops and widening rings when a bubble ends. FurnishBubbleBurst builds the emitters, idle
 * and under one parent object; PlayBubbleBurst later finds them by path, moves them and sets them
 * going. The two are linked by the object names alone, so a name changed on one side would make
 * that part of the burst vanish without an error.
 */
#include "board/scenery/BubbleBurst.h"

#include <fmt/format.h>

#include <algorithm>

#include "actions/Stopwatch.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "gui/screen/EffectSpace.h"

namespace board {

using namespace engine;

namespace {

constexpr const char* kParent = "PartKillBubble";
constexpr const char* kDrops = "CercleExplose";

// Both the number of rings built and the most that one burst plays, so each index that is played
// has its object.
constexpr int kRingCount = 4;
constexpr float kWidthPerRing = 70;
constexpr float kRingSeconds = 0.45f;
constexpr float kSecondsBetweenRings = 0.06f;
constexpr float kRingStartZoom = 0.7f;
constexpr float kRingEndZoom = 1.6f;

constexpr int kDropCount = 28;
// In bubble sizes a second.
constexpr ParticleSettings::Range kDropSpeed{0.5f, 1.6f};

std::string RingName(int index) {
    return fmt::format("Cercle{}", index);
}

// An ellipse that widens and fades once for each Play, and is invisible otherwise.
// Rings of one burst follow each other by their delays.
class BurstRing final : public QuadRenderer {
public:
    explicit BurstRing(float delay)
        : QuadRenderer(Material{.mainTexture = Texture::Load("Anims/brackets/BurstRing")}), m_Delay(delay) {}

    // A ring that still runs begins anew. The call of Update sets size and opacity at once, so
    // that nothing from the previous run is left to be drawn.
    void Play(Vector2 size) {
        m_Size = size;
        m_Clock.Restart();
        SetEnabled(true);
        Update();
    }

private:
    void Update() override {
        // Negative while the ring waits for its turn, and it stays transparent then. With a delay
        // of 0.12 it shows from 0.12 to 0.57 seconds after Play.
        const float progress = (m_Clock.Elapsed() - m_Delay) / kRingSeconds;
        const float remaining = 1 - Clamp01(progress);
        // The square lets it widen fast at first and then slow down: at half time the zoom is
        // already 1.375.
        const Vector2 size = m_Size * Lerp(kRingEndZoom, kRingStartZoom, remaining * remaining);
        Object().m_LocalScale = {size.x, size.y, 1};
        m_Material.color.a = progress < 0 ? 0 : remaining;
        if (progress >= 1) SetEnabled(false);
    }

    float m_Delay;
    Vector2 m_Size;
    actions::Stopwatch m_Clock;
};

// Sought anew each time, since the moves outlive the scene.
template <class Emitter>
Emitter* MoveEmitter(std::string_view name, Vector2 point) {
    SceneObject* object = SceneObject::Find(fmt::format("{}/{}", kParent, name));
    if (!object) return nullptr;
    object->SetPosition(gui::ParticuleV2ToV3(point));
    return object->GetComponent<Emitter>();
}

}  // namespace

void FurnishBubbleBurst(Scene& scene) {
    SceneObject& parent = scene.CreateObject(kParent);
    const ParticleSettings drops{.radius = 0.3f,
                                 .lifetime = {0.45f, 0.8f},
                                 .size = {0.14f, 0.36f},
                                 .acceleration = {0, -6},
                                 .endSizeFactor = 0.5f,
                                 .fadeIn = 0,
                                 .playOnStart = false};
    parent.CreateChild(kDrops).AddComponent<ParticleSystem>(
        drops, Material{.mainTexture = Texture::Load("Anims/brackets/BurstDrop")});
    for (int index = 0; index < kRingCount; ++index) {
        const float delay = static_cast<float>(index) * kSecondsBetweenRings;
        parent.CreateChild(RingName(index)).AddComponent<BurstRing>(delay).SetEnabled(false);
    }
}

void PlayBubbleBurst(Vector2 finger, const Rect& bubble) {
    // From the bottom left to the top right, since y runs up there.
    const Vector2 size =
        gui::ParticuleV2ToV3({bubble.XMax(), bubble.y}).XY() - gui::ParticuleV2ToV3({bubble.x, bubble.YMax()}).XY();

    if (auto* drops = MoveEmitter<ParticleSystem>(kDrops, finger)) {
        const float meanSize = (size.x + size.y) / 2;
        // A bubble of 4 by 2 in the effect space has a mean size of 3, so its drops fly at 1.5 to
        // 4.8 units a second.
        drops->m_Settings.speed = {kDropSpeed.min * meanSize, kDropSpeed.max * meanSize};
        drops->Emit(kDropCount);
    }
    // A bubble 150 wide gets two rings, and even the narrowest gets one.
    const int rings = std::clamp(FloorToInt(bubble.width / kWidthPerRing), 1, kRingCount);
    for (int index = 0; index < rings; ++index) {
        if (auto* ring = MoveEmitter<BurstRing>(RingName(index), bubble.Center())) ring->Play(size);
    }
}

}  // namespace board
