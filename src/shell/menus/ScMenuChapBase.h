#pragma once

#include "gui/menu/Menu.h"
#include "shell/menus/Swipe.h"

namespace shell {

// A menu of chapters that scrolls sideways. All such menus share one scroll value, which outlasts their scenes.
// Left alone it slides on with hardly any friction.
class ScMenuChapBase : public gui::Menu {
public:
    // 0 shows the first chapter, 1 the last.
    static inline float m_T = 0;

protected:
    // The scroll value after the finger has travelled so many pixels to the left from where it was `t0`.
    virtual float ConvertXToT(float travel, float t0) const;

    // Once a frame.
    std::optional<Swipe::Release> UpdateMouse();
    // Once a fixed step.
    void RecomputeOffsetAndSpeed() { m_Swipe.Slide(); }

private:
    Swipe m_Swipe{m_T, engine::Axis::Horizontal, 0.999};
};

}  // namespace shell
