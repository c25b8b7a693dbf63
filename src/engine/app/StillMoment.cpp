#include "engine/app/StillMoment.h"

#include <algorithm>

#include "engine/core/StaticReset.h"
#include "engine/core/Time.h"
#include "engine/graphics/Display.h"
#include "engine/graphics/DrawList.h"
#include "engine/tasks/Waits.h"

namespace engine {
namespace {

// What moves may rest for some frames between two steps.
constexpr float kStillSeconds = 0.1f;

bool IsPictureTheSame() {
    return !Display::IsVisible() || Display::CurrentFrame() == Display::LastFrame();
}

int frameOfNewPicture = -1;
const StaticReset reset{[] { frameOfNewPicture = -1; }};

// The first one takes the place of none.
bool IsPictureReplaced() {
    return frameOfNewPicture == Time::FrameCount() && !Display::LastFrame().commands.empty();
}

}  // namespace

Task<> StillMoment(float mostSeconds) {
    const float start = Time::RealTime();
    float lastChange = start;
    do {
        co_await EndOfFrame();
        if (!IsPictureTheSame()) lastChange = Time::RealTime();
    } while (!IsPictureReplaced() && Time::RealTime() < std::min(lastChange + kStillSeconds, start + mostSeconds));
}

void ExpectNewPicture() {
    frameOfNewPicture = Time::FrameCount();
}

}  // namespace engine
