#include "engine/graphics/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

const Texture* SoftDot() {
    static const Texture* const dot = Texture::FromBytes(R"svg(<svg width="32" height="32"><defs>
        <radialGradient id="glow" gradientUnits="userSpaceOnUse" cx="16" cy="16" r="16">
        <stop offset="0.25" stop-color="#fff"/><stop offset="1" stop-color="#fff" stop-opacity="0"/>
        </radialGradient></defs><circle cx="16" cy="16" r="16" fill="url(#glow)"/></svg>)svg",
                                                         "SoftDot");
    return dot;
}

float Pick(ParticleSettings::Range range) {
    return Random::Range(range.min, range.max);
}

}  // namespace

Color Gradient::Evaluate(float time) const {
    if (keys.empty()) return Color::White();
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin()) return next->color;
    const Key& previous = *std::prev(next);
    if (next == keys.end()) return previous.color;
    return Lerp(previous.color, next->color, (time - previous.time) / (next->time - previous.time));
}

ParticleSystem::ParticleSystem(ParticleSettings settings, const Material& material)
    : Renderer(material), m_Settings(std::move(settings)), m_IsPlaying(m_Settings.playOnStart) {}

void ParticleSystem::Emit(int count) {
    for (; count > 0 && ParticleCount() < m_Settings.maxParticles; --count) {
        const float angle = Random::Range(0.0f, 2 * kPi);
        const Vector2 outwards{std::cos(angle), std::sin(angle)};
        // The root spreads them evenly over the disc.
        const float distance = m_Settings.radius * std::sqrt(Random::Value());
        m_Particles.push_back({.position = Object().Position().XY() + outwards * distance,
                               .velocity = outwards * Pick(m_Settings.speed),
                               .size = Pick(m_Settings.size),
                               .spin = Pick(m_Settings.spin),
                               .lifetime = Pick(m_Settings.lifetime)});
    }
}

void ParticleSystem::LateUpdate() {
    const float elapsed = Time::DeltaTime();
    for (Particle& particle : m_Particles) {
        particle.age += elapsed;
        particle.velocity += m_Settings.acceleration * elapsed;
        particle.position += particle.velocity * elapsed;
    }
    std::erase_if(m_Particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });

    if (!m_IsPlaying) return;
    m_Owed += m_Settings.rate * elapsed;
    Emit(FloorToInt(m_Owed));
    m_Owed -= std::floor(m_Owed);
}

float ParticleSystem::OpacityAt(float progress) const {
    return std::min({1.0f, DivideOr(progress, m_Settings.fadeIn, 1), DivideOr(1 - progress, m_Settings.fadeOut, 1)});
}

void ParticleSystem::Draw(const Camera& camera, DrawList& list) const {
    for (const Particle& particle : m_Particles) {
        const float progress = DivideOr(particle.age, particle.lifetime, 1);
        const float side = particle.size * Lerp(1, m_Settings.endSizeFactor, progress) * camera.PixelsPerUnit();
        const Vector2 center = camera.WorldToPixel({particle.position.x, particle.position.y, 0});

        DrawCommand picture = DrawCommand::Picture(Rect::Around(center, {side, side}), m_Material);
        picture.transform = Transform2D::Rotation(particle.spin * particle.age, center);
        picture.color = picture.color * m_Settings.colorOverLifetime.Evaluate(progress);
        picture.color.a *= OpacityAt(progress);
        if (!picture.texture) picture.texture = SoftDot();
        list.Add(std::move(picture));
    }
}

}  // namespace engine
