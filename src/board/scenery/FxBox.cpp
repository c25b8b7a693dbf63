/*
 * Draws a glow of turning layers behind a card and now and then sends a trail to it from another
 * card. The fixed step drives a small state machine, from Appear to Idle by itself and from
 * Disappear to Hidden after StartDisappear. It changes only size, opacity and angles, which OnGUI
 * reads when it paints. The owner has to set m_Card first: until then neither the steps nor the
 * painting do anything.
 */
#include "board/scenery/FxBox.h"

#include <algorithm>
#include <string>
#include <utility>

#include "board/LevelFunc.h"
#include "board/scenery/FxBoxTrail.h"
#include "engine/core/Random.h"
#include "engine/imgui/GUI.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/SceneObject.h"
#include "equation/cards/Card.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;
using gui::GUIUtility;

namespace {

constexpr float kRestSize = 2.1f;
constexpr float kSwollenSize = 2.7f;
constexpr float kAlphaMax = 0.5f;
constexpr float kAlphaPerSecond = 0.1f;
constexpr float kDisappearDelay = 0.5f;
constexpr float kDisappearSeconds = 2;
constexpr float kSecondsBetweenTrails = 2;
constexpr int kBehindTheBoard = 1;
// Between two fixed steps. On one, rounding would decide which, and the layers would soon fall into step for good.
constexpr float kSecondsBetweenJolts = 0.125f;
// Longer than any session, so a layer with this delay never turns.
constexpr float kNever = 1e9f;

void BuildHalo(SceneObject& object) {
    // The first is round: to turn it would show nothing, and cost as much as the rays.
    const std::vector<FxBox::Layer> layers{{Texture::Load("Anims/FxBox/Halo1"), kNever},
                                           {Texture::Load("Anims/FxBox/Halo2"), kSecondsBetweenJolts},
                                           {Texture::Load("Anims/FxBox/Halo3"), kSecondsBetweenJolts}};
    FxBox& box = object.AddComponent<FxBox>(layers, Material{.blend = BlendMode::Additive});
    // Jolts this small read as a shimmer. Larger ones flicker.
    box.m_RotationRangeMin = -1.5f;
    box.m_RotationRangeMax = 1.5f;
}

// Ties the template's name to its builder, so that the halo can be made by name.
const ObjectTemplate halo{std::string{FxBox::kTemplate}, BuildHalo};

}  // namespace

FxBox::FxBox(std::vector<Layer> layers, const Material& material)
    : m_Layers(std::move(layers)), m_TexMat(material), m_Size(kRestSize) {}

// The layers jolt out of step.
void FxBox::OnCreate() {
    const auto count = static_cast<float>(m_Layers.size());
    for (float index = 0; Layer & layer : m_Layers) {
        // Puts the first jolts a fraction of the delay apart: with three layers, the second starts
        // a third of its delay late and the third two thirds.
        layer.lastJolt = Time::FixedTime() + layer.delay * index++ / count;
    }
}

void FxBox::ShowFx(bool show) {
    Object().SetActive(show);
}

// Does not activate the object. After a finished disappearance ShowFx(true) is needed too, since
// that ended with ShowFx(false).
void FxBox::StartAppear() {
    m_State = State::Appear;
    m_DisappearAlpha = 0;
}

void FxBox::StartDisappear() {
    m_State = State::Disappear;
    m_DisappearClock.Restart();
    m_DisappearAlpha = 1;
}

void FxBox::FixedUpdate() {
    if (!m_Card) return;
    switch (m_State) {
    case State::Appear: UpdateAppear(); break;
    case State::Idle: UpdateIdle(); break;
    case State::Disappear: UpdateDisappear(); break;
    case State::Hidden: break;
    }
}

void FxBox::UpdateAppear() {
    // From 0 to 0.5 at 0.1 a second, so the halo takes five seconds to reach its full light.
    m_DisappearAlpha += kAlphaPerSecond * Time::FixedDeltaTime();
    if (m_DisappearAlpha >= kAlphaMax) m_State = State::Idle;
    UpdateIdle();
}

void FxBox::UpdateIdle() {
    m_Size = kRestSize;
    ComputeTexRotation();
    if (Time::FixedTime() - m_TrailCreatedDate > kSecondsBetweenTrails) CreateFxBoxTrail();
}

// For the first half second the halo goes on as in Idle, trails included. Then it swells for two
// seconds, without new trails, and at the end deactivates its own object.
void FxBox::UpdateDisappear() {
    const float progress = (m_DisappearClock.Elapsed() - kDisappearDelay) / kDisappearSeconds;
    if (progress < 0) return UpdateIdle();

    ComputeTexRotation();
    m_Size = Lerp(kRestSize, kSwollenSize, progress);
    m_DisappearAlpha = Clamp01(1 - progress);
    if (progress > 1) {
        m_State = State::Hidden;
        ShowFx(false);
    }
}

void FxBox::ComputeTexRotation() {
    for (Layer& layer : m_Layers) {
        if (Time::FixedTime() - layer.lastJolt <= layer.delay) continue;
        layer.lastJolt = Time::FixedTime();
        // The sign lets a layer turn either way even if the range holds only positive angles.
        // Jolts add up, so the angle wanders.
        const float sign = Random::Range(0, 2) == 0 ? -1 : 1;
        layer.angle += sign * Random::Range(m_RotationRangeMin, m_RotationRangeMax);
    }
}

void FxBox::CreateFxBoxTrail() {
    using LevelFunc::Side;
    // Noted before the search, so a side without terms is asked again only after the full pause
    // and not at every step.
    m_TrailCreatedDate = Time::FixedTime();
    const auto terms = LevelFunc::FindAllGroupWithoutX(LevelFunc::CardIsOnLeftBoard(m_Card) ? Side::Left : Side::Right);
    if (terms.empty()) return;

    const auto chosen = static_cast<std::size_t>(Random::Range(0, static_cast<int>(terms.size())));
    SceneObject* trail = ObjectTemplate::Instantiate(FxBoxTrail::kTemplate);
    trail->SetParent(&Object());
    trail->GetComponent<FxBoxTrail>()->Connect(terms[chosen], m_Card);
}

void FxBox::OnGUI() {
    if (!m_Card) return;
    GUI::SetDepth(kBehindTheBoard);
    // The cap also shapes the fade: opacity counts down from 1, so the halo keeps its full 0.5 for
    // the first half of the swelling and dims only in the second.
    m_TexMat.color.a = std::min(m_DisappearAlpha, kAlphaMax);
    const Vector2 centre = GUIUtility::AdaptToScreen(m_Card->m_WG2.Center());
    const float side = m_Size * m_Card->m_WG2.width * GUIUtility::AdaptScreenWidthFactor();
    for (const Layer& layer : m_Layers) {
        // One scope for each layer, so that its rotation does not carry over to the next.
        const GUIScope scope;
        GUI::RotateAroundPivot(layer.angle, centre);
        GUI::DrawTexture(Rect::Around(centre, {side, side}), layer.texture, m_TexMat);
    }
}

}  // namespace board
