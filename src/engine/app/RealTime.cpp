#include "engine/app/RealTime.h"

namespace engine::RealTime {
namespace {

int keepers = 0;

}  // namespace

Subscription Keep() {
    ++keepers;
    return Subscription([] { --keepers; });
}

bool IsWanted() {
    return keepers > 0;
}

}  // namespace engine::RealTime
