#pragma once

#include "engine/core/Subscription.h"

// A headless run takes its frames as fast as it can, and would be over before a person or a browser has answered.
// Whoever waits for one asks for real time.
namespace engine::RealTime {

// For as long as the subscription is kept.
Subscription Keep();
bool IsWanted();

}  // namespace engine::RealTime
