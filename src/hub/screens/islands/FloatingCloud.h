#pragma once

#include "engine/scene/Component.h"

namespace hub {

// Lets its object drift over the screen, and come in again at the left when it has gone. Its place counts from there,
// so 0 is just outside. A negative speed is a wind from the right.
class FloatingCloud : public engine::Component {
public:
    explicit FloatingCloud(int pixelsPerSeconds) : pixelsPerSeconds(pixelsPerSeconds) {}

private:
    void Update() override;

    // In canvas units.
    int pixelsPerSeconds;
    float distanceTravelled = 0;
};

}  // namespace hub
