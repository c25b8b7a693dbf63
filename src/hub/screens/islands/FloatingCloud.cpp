/*
 * Moves its object sideways by speed and frame time, and starts it over at x 0 once it has crossed
 * its parent.
 */
#include "hub/screens/islands/FloatingCloud.h"

#include <cmath>

#include "engine/canvas/CanvasRect.h"
#include "engine/core/Time.h"

namespace hub {

using namespace engine;

void FloatingCloud::Update() {
    CanvasRect& cloud = CanvasRect::Of(Object());
    // The way is the parent's width plus the cloud's own, so that it is fully out of sight before
    // it starts over. On a parent 800 wide, a cloud of 170 at speed 9 needs 970 units, or about
    // 108 seconds.
    const float distanceToTravel = cloud.Parent()->Width() + cloud.Width();
    const float step = Time::DeltaTime() * static_cast<float>(pixelsPerSeconds);
    Vector2 place = cloud.Offset() + Vector2{step, 0};
    distanceTravelled += std::abs(step);
    if (distanceTravelled > distanceToTravel) place.x = distanceTravelled = 0;
    cloud.SetOffset(place, cloud.GetShape());
}

}  // namespace hub
