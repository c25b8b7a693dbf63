#pragma once

#include <span>

#include "engine/core/Geometry.h"

namespace actions {

// A key frame: where a text, a picture or a card is, `m_Time` seconds after its action has started.
// Place, zoom and opacity blend from one key frame to the next; the rotation jumps.
//     PosTarget{.m_P = corner, .m_Time = 0.25f, .m_Alpha = 0}
struct PosTarget {
    engine::Vector2 m_P{};
    engine::Vector2 m_Zoom{1, 1};
    float m_Time = 0;
    float m_Alpha = 1;
    float m_RotAngle = 0;        // Degrees.
    bool m_RotOnCenter = false;  // Otherwise about the top left corner.
};

// The pose after `elapsed` seconds. It holds before the first key frame and after the last.
// Of two key frames with the same time the later one counts.
PosTarget SampleKeyFrames(std::span<const PosTarget> keyFrames, float elapsed);

}  // namespace actions
