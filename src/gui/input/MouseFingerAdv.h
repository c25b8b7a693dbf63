#pragma once

#include <deque>
#include <span>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/input/Input.h"

namespace gui {

// Follows one press from start to end: the mouse, or the master finger, while other fingers are ignored.
// A finger becomes master in `InputButtonDown` and stays so until its user sets `m_MasterFinger` to `kNoFinger`.
// Rectangles are in device pixels with y down. While a popup blocks input no press begins, lasts or ends.
class MouseFingerAdv {
public:
    struct TouchPosInfo {
        engine::Vector2 m_Pos;
        engine::TouchPhase m_TouchPhase;
    };

    static constexpr int kNoFinger = -1;

    static inline int m_MasterFinger = kNoFinger;
    // Only a touch that begins in an event rectangle becomes master, so that a resting palm takes nothing away.
    static inline bool m_EventRectForced = true;
    // The finger that scrolls; independent of the master finger, though mostly the same.
    static inline int m_SlideID = kNoFinger;

    static bool InputButtonDown();
    static bool InputButtonDown(const engine::Rect& where);
    // With fingers, also true when there is no master finger or it has vanished.
    static bool InputButtonUp();
    static bool InputButtonUp(const engine::Rect& where);
    static bool InputButton();
    static bool InputButton(const engine::Rect& where);

    // In device pixels with y up; (-1, -1) without a master finger.
    static engine::Vector2 InputPos();
    // Where a held press is, in fractions of the window with y down; the middle without one.
    static engine::Vector2 GetTouchPosRatio();
    static bool CheckStillTouching(int fingerId);
    // How many quick taps in a row the master finger has made; 0 while it is not on the screen.
    static int MasterTapCount();

    // Takes the touchable things in reference units, and allows a quarter of a card around each.
    static void SetLEventRect(std::span<const engine::Rect> rects);
    static const std::vector<engine::Rect>& EventRects();

    // Once a frame: picks up or lets go of the finger that scrolls.
    static void UpdateToucheSlide();
    // How many pixels that finger moved down in this frame; its last movement once it is gone.
    static float getSlideValue();

    // The latest positions that `InputPos` gave, oldest first. Kept in the debug mode only.
    static const std::deque<TouchPosInfo>& TouchTrail();
};

}  // namespace gui
