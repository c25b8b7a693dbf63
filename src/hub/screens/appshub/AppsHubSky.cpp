#include "hub/screens/appshub/AppsHubSky.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/tasks/Waits.h"

namespace hub {

using namespace engine;

namespace {

// How much of the list's speed the clouds take.
constexpr float kScrollVelocityRatio = 0.02f;

}  // namespace

void LinearCloud::Update() {
    constexpr float kIdleMovementSpeed = 1;
    CanvasRect& cloud = CanvasRect::Of(Object());
    CanvasRect& sky = *cloud.Parent();
    const float offscreenX = sky.Width();
    const float x = cloud.RectIn(sky).Center().x - offscreenX / 2;
    const float speed = snapList->Velocity().x * kScrollVelocityRatio - kIdleMovementSpeed;
    float next = x + Time::DeltaTime() * speed;
    if (next <= -offscreenX) next = offscreenX;
    cloud.SetOffset(cloud.Offset() + Vector2{std::min(next, offscreenX) - x, 0});
}

void RadialCloud::Update() {
    constexpr float kOffscreenAngle = 18;
    constexpr float kDegreesPerSecond = 1;
    const float seconds = Time::DeltaTime();
    const float angle = Object().m_LocalRotation;
    const float ahead = angle + (kDegreesPerSecond - snapList->Velocity().x * kScrollVelocityRatio) * seconds;
    float next = Lerp(ahead, angle, seconds);
    if (next > kOffscreenAngle) {
        next = -kOffscreenAngle;
    } else if (next < -kOffscreenAngle) {
        next = kOffscreenAngle;
    }
    Object().m_LocalRotation = next;
}

void SmallStar::Start() {
    image = Object().GetComponent<Picture>();
    Vector3 scale = Object().m_LocalScale;
    (Random::Value() > 0.5f ? scale.x : scale.y) = Random::Range(0.75f, 1.25f);
    Object().m_LocalScale = scale * Random::Range(0.5f, 2.0f);
    Object().m_LocalRotation = static_cast<float>(Random::Range(0, 360));
    image->color = Color::White().WithAlpha(Random::Range(0.5f, 0.75f));
    Twinkle();
}

Task<> SmallStar::Twinkle() {
    while (true) {
        const float chance = Random::Value();
        targetAlpha = chance > 0.65f ? 1 : chance < 0.35f ? 0 : Random::Range(0.25f, 0.75f);
        incrementSpeed = Random::Range(0.1f, 0.3f);
        co_await Delay(static_cast<float>(Random::Range(1, 5)));
    }
}

void SmallStar::Update() {
    const float most = incrementSpeed * Time::DeltaTime();
    image->color.a += Clamp(targetAlpha - image->color.a, -most, most);
}

}  // namespace hub
