#pragma once

#include <array>

namespace gui {

// Measures how fast a finger flings a scrolling menu.
// Looks at the last tenth of a second or so, which hides the jitter of single frames.
class SliderUtility {
public:
    // The distance for each fixed step.
    float ComputeSpeed() const;

    void SetStartingSlidePos(float position);
    void AddSlidePos(float position);

private:
    struct SpeedInfo {
        float Pos = 0;
        float Timer = 0;
    };

    std::array<SpeedInfo, 4> m_Spif;  // Oldest first.
};

}  // namespace gui
