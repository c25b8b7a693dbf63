#pragma once

#include <vector>

#include "engine/graphics/Renderer.h"

namespace engine {

// A colour that changes from time 0 to time 1, through keys in order of time.
// Without keys it is white.
struct Gradient {
    struct Key {
        Color color;
        float time = 0;
    };

    std::vector<Key> keys;

    Color Evaluate(float time) const;
};

// Lengths are in units of the cameras' world, times in seconds.
struct ParticleSettings {
    // Each particle draws its own value from between the two.
    struct Range {
        float min = 0;
        float max = 0;
    };

    float rate = 20;  // Particles a second.
    int maxParticles = 200;
    float radius = 0;  // They are born anywhere this near the object, and fly outwards.
    Range lifetime{0.8f, 1.2f};
    Range speed{0.4f, 0.8f};
    Range size{0.2f, 0.3f};
    Range spin{};  // Degrees a second.
    Vector2 acceleration{};
    float endSizeFactor = 1;
    float fadeIn = 0.1f;  // As shares of a lifetime.
    float fadeOut = 0.4f;
    Gradient colorOverLifetime{};
    bool playOnStart = true;
};

// Sends out small pictures from its object. They stay in the world, so a moving emitter leaves a trail.
// Stopping ends the supply; those on their way live to their end.
// Without a picture in its material they are soft dots.
class ParticleSystem : public Renderer {
public:
    explicit ParticleSystem(ParticleSettings settings = {}, const Material& material = {});

    bool IsPlaying() const { return m_IsPlaying; }
    int ParticleCount() const { return static_cast<int>(m_Particles.size()); }

    void Play() { m_IsPlaying = true; }
    void Stop() { m_IsPlaying = false; }
    // A burst, playing or not.
    void Emit(int count);
    void Clear() { m_Particles.clear(); }
    void Draw(const Camera& camera, DrawList& list) const override;

    ParticleSettings m_Settings;

protected:
    // Late, so that particles start from where their emitter has been moved in this frame.
    void LateUpdate() override;
    void OnDisable() override { Clear(); }

private:
    struct Particle {
        Vector2 position;
        Vector2 velocity;
        float size;
        float spin;
        float lifetime;
        float age = 0;
    };

    float OpacityAt(float progress) const;

    std::vector<Particle> m_Particles;
    float m_Owed = 0;  // The part of a particle that earlier frames were too short for.
    bool m_IsPlaying;
};

}  // namespace engine
