#pragma once

#include "engine/canvas/Picture.h"
#include "engine/canvas/SnapList.h"

// What moves above the planet of the apps. The clouds also go with the list of apps.
namespace hub {

// Drifts to the left, and comes back from the right.
class LinearCloud : public engine::Component {
public:
    // Set before its first frame.
    engine::Ref<engine::SnapList> snapList;

private:
    void Update() override;
};

// The same round the planet's middle, which is its object's pivot.
class RadialCloud : public engine::Component {
public:
    engine::Ref<engine::SnapList> snapList;

private:
    void Update() override;
};

// Twinkles, each in its own size and time.
class SmallStar : public engine::Component {
private:
    void Start() override;
    void Update() override;
    engine::Task<> Twinkle();

    engine::Ref<engine::Picture> image;
    float targetAlpha = 0;
    // Of its alpha, in a second.
    float incrementSpeed = 0.1f;
};

}  // namespace hub
