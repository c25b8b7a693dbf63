#include "framework/kit/Motion.h"

#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/Node.h"
#include "engine/core/Interpolation.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/graphics/Texture.h"

namespace framework::kit {

using namespace engine;

namespace {

constexpr float kPulseSeconds = 0.9f;
constexpr float kPopSeconds = 0.18f;

// Shows its object as it is some seconds after it was switched on.
using Pose = std::function<void(float seconds)>;

class Mover : public Component {
public:
    explicit Mover(Pose pose) : m_Pose(std::move(pose)) {}

protected:
    void OnEnable() override { m_Start = Time::Now(); }
    void LateUpdate() override { m_Pose(Time::Now() - m_Start); }

private:
    Pose m_Pose;
    float m_Start = 0;
};

// Leaves its object in the last pose, however it ends.
class Gesture : public Component {
public:
    static void Play(SceneObject& object, float seconds, Pose pose) {
        if (Gesture* const earlier = object.GetComponent<Gesture>()) earlier->Finish();
        if (object.IsActiveInHierarchy()) object.AddComponent<Gesture>(seconds, std::move(pose));
    }

    Gesture(float seconds, Pose pose) : m_End(Time::Now() + seconds), m_Seconds(seconds), m_Pose(std::move(pose)) {}

protected:
    void LateUpdate() override { Time::Now() < m_End ? m_Pose(m_Seconds - (m_End - Time::Now())) : Finish(); }
    void OnDisable() override { Finish(); }

private:
    void Finish() {
        if (IsDestroyed()) return;
        m_Pose(m_Seconds);
        Destroy();
    }

    float m_End;
    float m_Seconds;
    Pose m_Pose;
};

// Shows the twin of a picture for a while, and gives way if somebody sets another meanwhile.
class Twin {
public:
    Twin(Picture& picture, std::string suffix) : m_Picture(&picture), m_Suffix(std::move(suffix)) {}

    void Show(bool shown) {
        const Texture* const now = m_Picture->GetTexture();
        if (!shown && m_Own && m_Twin && now == m_Twin) m_Picture->SetTexture(m_Own);
        if (!shown) m_Own = nullptr;
        if (!shown || m_Own || !now) return;
        m_Own = now;
        m_Twin = Texture::TryLoad(now->Path() + m_Suffix);
        if (m_Twin) m_Picture->SetTexture(m_Twin);
    }

private:
    Picture* m_Picture;
    std::string m_Suffix;
    const Texture* m_Own = nullptr;
    const Texture* m_Twin = nullptr;
};

// From 0 to 1 while `seconds` runs from 0 to `duration`.
float Eased(Easing easing, float seconds, float duration) {
    return Interpolation::Interpol(easing, Clamp(seconds, 0, duration), 0, 1, duration);
}

// From 0 to 1 and back.
float Pulse(float seconds) {
    return (1 - std::cos(2 * kPi * seconds / kPulseSeconds)) / 2;
}

void SetScale(SceneObject& object, float scale) {
    object.m_LocalScale = {scale, scale, 1};
}

// Raises an object above the place that it has for the present shape of the screen.
auto LifterOf(SceneObject& object) {
    return [&rect = CanvasRect::Of(object), lifts = std::array<float, 2>()](float lift) mutable {
        const Shape shape = rect.GetShape();
        const float change = lift - std::exchange(lifts[static_cast<std::size_t>(shape)], lift);
        rect.SetOffset(rect.Offset() + Vector2{0, change}, shape);
    };
}

void GrowFrom(SceneObject& object, float scale, float duration = kPopSeconds) {
    Gesture::Play(object, duration, [&object, scale, duration](float seconds) {
        SetScale(object, LerpUnclamped(scale, 1.0f, Eased(Easing::BackEaseOut, seconds, duration)));
    });
}

}  // namespace

void Turn(SceneObject& object) {
    object.AddComponent<Mover>([&object](float seconds) { object.m_LocalRotation = -360 * Repeat(seconds, 1); });
}

void Dip(SceneObject& object) {
    object.AddComponent<Mover>([lift = LifterOf(object)](float seconds) mutable { lift(-12 * Pulse(seconds)); });
}

void Swell(SceneObject& object) {
    object.AddComponent<Mover>([&object](float seconds) { SetScale(object, 1 + 0.12f * Pulse(seconds)); });
}

void Wink(SceneObject& object) {
    Picture& picture = ui::Node::Get<Picture>(object);
    object.AddComponent<Mover>([&picture](float seconds) { picture.color.a = Repeat(seconds, 1) < 0.5f ? 1 : 0; });
}

void Blink(SceneObject& object) {
    constexpr float kShutSeconds = 0.12f;
    const auto nextTime = [] { return Time::Now() + Random::Range(3.0f, 6.0f); };
    object.AddComponent<Mover>(
        [=, eyes = Twin(ui::Node::Get<Picture>(object), "Blink"), due = nextTime()](float) mutable {
            if (Time::Now() >= due + kShutSeconds) due = nextTime();
            eyes.Show(Time::Now() >= due);
        });
}

void PopIn(SceneObject& object) {
    GrowFrom(object, 0.7f);
}

void GrowIn(SceneObject& object) {
    GrowFrom(object, 0.85f);
}

void Punch(SceneObject& object, const Knock& knock) {
    Gesture::Play(object, knock.seconds, [&object, knock](float seconds) {
        const float done = seconds / knock.seconds;
        const float wave = std::sin(kPi * static_cast<float>(knock.swings) * done) * (1 - done);
        SetScale(object, done < 1 ? 1 + knock.strength * wave * (wave < 0 ? knock.elasticity : 1) : 1);
    });
}

void GrowOpen(SceneObject& object) {
    GrowFrom(object, 0.92f, 0.2f);
}

void Bounce(SceneObject& object) {
    constexpr float kSquat = 0.1f, kRise = 0.22f, kFall = 0.18f, kJump = kSquat + kRise + kFall + kSquat;
    Twin jumping(ui::Node::Get<Picture>(object), "Jump");
    Gesture::Play(object, 2 * kJump, [&object, jumping, lift = LifterOf(object)](float seconds) mutable {
        const float flight = Repeat(seconds, kJump) - kSquat;
        const bool isInTheAir = flight > 0 && flight < kRise + kFall;
        const float squat = flight <= 0 ? 1 + flight / kSquat : 1 - (flight - kRise - kFall) / kSquat;
        object.m_LocalScale.y = isInTheAir ? 1 : 1 - 0.1f * std::sin(kPi * squat);
        lift(48 * (Eased(Easing::QuadEaseOut, flight, kRise) - Eased(Easing::QuadEaseIn, flight - kRise, kFall)));
        jumping.Show(isInTheAir);
    });
}

}  // namespace framework::kit
