#include "board/scenery/FxBoxTrail.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "engine/core/Random.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/SceneObject.h"
#include "equation/cards/Card.h"
#include "gui/app/AppStatusManager.h"
#include "gui/screen/EffectSpace.h"

namespace board {

using namespace engine;

namespace {

constexpr float kSeconds = 2;
// The ribbon stops short of the box, where the halo takes over.
constexpr float kEndingDist = gui::AppStatusManager::CardSize / 80;
constexpr float kFirstWaves = 0.5f;
// Pulse and waves are soft and slow: nobody sees that they move on only so often, and it halves their painting.
constexpr float kBeatsPerSecond = 30;
constexpr float kWaveDriftPerBeat = 0.007f;
// Half waves along the ribbon. Whole numbers keep both ends on the straight line.
constexpr std::array<float, 3> kHarmonics{1, 2, 4};

const ObjectTemplate trail{
    std::string{FxBoxTrail::kTemplate}, [](SceneObject& object) {
        object.AddComponent<MeshRenderer>(
            Material{.mainTexture = Texture::Load("Anims/FxBoxTrail/Ribbon"), .blend = BlendMode::Additive});
        // Short enough for the waves to show no corners, and no shorter: each piece costs the painter its rows.
        object.AddComponent<FxBoxTrail>().m_QuadLength = 0.25f;
    }};

Vector2 CentreOf(const equation::Card& card) {
    return gui::ParticuleV2ToV3(card.m_WG2.Center()).XY();
}

// The pulse reaches half the ribbon to either side of `progress`, and grows brighter towards the box.
float Brightness(float along, float progress) {
    const float offset = Clamp01(progress - along + 0.5f) - 0.5f;
    return (1 - 4 * offset * offset) * along;
}

}  // namespace

void FxBoxTrail::Connect(const equation::Card* term, const equation::Card* box) {
    m_OrigCard = term;
    m_DestCard = box;
    ShowTrail(true);
}

void FxBoxTrail::ShowTrail(bool shows) {
    m_DoTrail = shows && m_OrigCard;
    if (!m_DoTrail) return ClearTrail();
    m_Clock.Restart();
    CreateLSection();
    m_Amplitudes = {};
    StirWaves(kFirstWaves);
}

void FxBoxTrail::ClearTrail() {
    m_ASection.clear();
    Object().GetComponent<MeshRenderer>()->m_Mesh = {};
}

void FxBoxTrail::ShowFx(bool show) {
    Object().SetActive(show);
}

void FxBoxTrail::CreateLSection() {
    const int quads = RoundToInt(Distance(CentreOf(*m_OrigCard), CentreOf(*m_DestCard)) / m_QuadLength);
    m_ASection.assign(quads > 0 ? static_cast<std::size_t>(quads) + 1 : 0, {});
}

void FxBoxTrail::LateUpdate() {
    if (!m_DoTrail) return;
    if (m_Clock.Passed(kSeconds)) return Object().Destroy();
    // The quarter keeps each beat clear of the moment of a frame.
    const int beat = FloorToInt(m_Clock.Elapsed() * kBeatsPerSecond + 0.25f);
    if (std::exchange(m_Beat, beat) != beat) StirWaves(kWaveDriftPerBeat);
    UpdateLSection(static_cast<float>(beat) / kBeatsPerSecond / kSeconds);
}

void FxBoxTrail::UpdateLSection(float progress) {
    if (m_ASection.empty()) return;
    ComputeSection(progress);
    CreateRibbonMeshFromLSection(Object().GetComponent<MeshRenderer>()->m_Mesh, m_ASection);
}

void FxBoxTrail::StirWaves(float share) {
    for (std::size_t wave = 0; wave < kHarmonics.size(); ++wave) {
        m_Amplitudes[wave] += share * Random::Range(-m_QuadWidth, m_QuadWidth) / kHarmonics[wave];
    }
}

void FxBoxTrail::ComputeSection(float progress) {
    const Vector2 start = CentreOf(*m_OrigCard);
    const Vector2 way = CentreOf(*m_DestCard) - start;
    const Vector2 forward = way.Normalized();
    const Vector2 across{forward.y, -forward.x};
    const float length = std::max(0.0f, way.Magnitude() - kEndingDist);

    for (std::size_t index = 0; index < m_ASection.size(); ++index) {
        const float along = static_cast<float>(index) / static_cast<float>(m_ASection.size() - 1);
        Vector2 middle = start + forward * (length * along);
        for (std::size_t wave = 0; wave < kHarmonics.size(); ++wave) {
            middle += across * (m_Amplitudes[wave] * std::sin(kHarmonics[wave] * kPi * along));
        }
        const Vector2 p0 = middle - across * (m_QuadWidth / 2);
        const Vector2 p1 = middle + across * (m_QuadWidth / 2);
        m_ASection[index] = {along, Color::White().WithAlpha(Brightness(along, progress)), {p0.x, p0.y}, {p1.x, p1.y}};
    }
}

}  // namespace board
