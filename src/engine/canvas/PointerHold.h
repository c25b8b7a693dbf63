#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/canvas/Control.h"
#include "engine/input/Input.h"

namespace engine {

// One finger on a canvas, from its press to its end: it tells the controls under it what it does.
// A control has one finger at a time, and is let go when it is hidden or switched off.
class PointerHold {
public:
    // In canvas units. A finger that has moved less is still tapping.
    static constexpr float kDragThreshold = 8;

    PointerHold(const Touch& finger, CanvasRect& hit, std::span<const std::shared_ptr<PointerHold>> others);

    bool IsOver() const { return m_IsOver; }
    // Whether this finger's press has reached a control.
    bool HasPressedWith(int fingerId) const { return m_FingerId == fingerId && !m_Pressed.empty(); }

    void Press();
    // Once in each later frame.
    void Follow();
    void Cancel();

private:
    bool Involves(const Control& control) const;
    void OfferDrag();
    void LetGoOfUnusable();
    void Lift();

    int m_FingerId;
    float m_Threshold;
    PointerData m_Pointer;
    std::vector<Ref<Control>> m_Pressed;
    // Those that may yet take a drag, nearest first.
    std::vector<Ref<Control>> m_Candidates;
    Ref<Control> m_Dragged;
    bool m_IsOver = false;
};

}  // namespace engine
