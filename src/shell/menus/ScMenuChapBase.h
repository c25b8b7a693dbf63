#pragma once

#include <optional>

#include "gui/input/SliderUtility.h"
#include "gui/menu/Menu.h"

namespace shell {

// A menu that scrolls sideways: it follows the finger, slides on after a flick and comes back softly from beyond
// either end. It only keeps the scroll value; what scrolls is the derived menu's business.
class ScMenuChapBase : public gui::Menu {
protected:
    // The scroll value after the finger has travelled so many pixels to the left from where it was `t0`.
    virtual float ConvertXToT(float travel, float t0) const;

    // Once a frame.
    virtual void UpdateMouse();
    // Once a fixed step.
    void RecomputeOffsetAndSpeed();

    // 0 shows the first chapter, 1 the last.
    float m_T = 0;

    struct Press {
        // Device pixels, y up.
        engine::Vector2 position;
        float time = 0;
        float t = 0;
    };
    // The last one that began on this screen.
    std::optional<Press> m_Press;

private:
    gui::SliderUtility m_SliderUtility;
    // In scroll units a fixed step.
    double m_vx = 0;
};

}  // namespace shell
