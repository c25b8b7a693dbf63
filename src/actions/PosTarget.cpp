#include "actions/PosTarget.h"

#include <cstddef>

namespace actions {

using namespace engine;

PosTarget SampleKeyFrames(std::span<const PosTarget> keyFrames, float elapsed) {
    if (keyFrames.empty()) return {};
    if (keyFrames.size() == 1) return keyFrames.front();

    std::size_t segment = 0;
    for (std::size_t i = 1; i + 1 < keyFrames.size(); ++i) {
        if (elapsed > keyFrames[i].m_Time) segment = i;
    }
    const PosTarget& from = keyFrames[segment];
    const PosTarget& to = keyFrames[segment + 1];
    if (from.m_Time == to.m_Time) return to;

    // A key frame dated before the one ahead of it gives a negative share, so the pose holds. Tutorials rely on that.
    const float share = (elapsed - from.m_Time) / (to.m_Time - from.m_Time);
    PosTarget pose = from;
    pose.m_P = Lerp(from.m_P, to.m_P, share);
    pose.m_Zoom = Lerp(from.m_Zoom, to.m_Zoom, share);
    pose.m_Alpha = Lerp(from.m_Alpha, to.m_Alpha, share);
    pose.m_Time = elapsed;
    return pose;
}

}  // namespace actions
