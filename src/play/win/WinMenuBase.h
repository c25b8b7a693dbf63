#pragma once

#include "engine/core/Geometry.h"

namespace play {

// The popup that rewards a won level, as the play screen drives it. Each edition has its own.
// One serves a whole play scene: Open, OnGUI in every pass while it is up, Close, and so on for every win.
// It reads the win from board::RunningLevel::instance and LevelResult::instance.
class WinMenuBase {
public:
    WinMenuBase() = default;
    WinMenuBase(const WinMenuBase&) = delete;
    WinMenuBase& operator=(const WinMenuBase&) = delete;
    virtual ~WinMenuBase() = default;

    // Whether it has been open long enough to take a tap.
    virtual bool HasFinished() const { return true; }
    virtual bool IsButtonPlayerEnabled() const { return true; }

    // `nextLevel` is the number of the level that follows; the creature grows when that is another one.
    virtual void Open(int /*nextLevel*/, bool /*levelChanged*/) {}
    virtual void Close() {}
    virtual void OnGUI() {}
    virtual void OnDestroy() {}

    // The three cues of the end animation. The first may be given again and again, the others once a win.
    virtual void ActivateHaloOpen() {}
    virtual void ActivateMenuDisplay() {}
    virtual void ActivateSkelkDisplay() {}

    engine::Rect m_RButtonPlayNext;  // in device pixels, y down
};

}  // namespace play
