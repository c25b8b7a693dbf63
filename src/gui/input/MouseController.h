#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/Geometry.h"
#include "gui/app/AppStatusManager.h"

namespace gui {

// Turns the mouse or the master finger into gestures: clicks, double clicks and drags.
// After `Update`, `m_DoEmit` says that the current event is new; whoever handles it clears the flag.
// A press emits nothing, a click comes 0.15 s after its release, a drag emits one event in every frame.
class MouseController {
public:
    enum class Type { Clic, DoubleClic, LongHold, LongClic, DragStart, DragMove, DragEnd };
    enum class State { Waiting, AfterClic, AfterFirstUp, Draging, DuringLongClic };
    enum class SwipeType { None, Horizontal, Vertical, Diagonal };
    enum class SwipeDirection { None, Up, Down, Right, Left, UpLeft, UpRight, DownLeft, DownRight };

    // One gesture. The recogniser reuses its own, so copy it to keep it.
    struct Evt {
        State m_State = State::Waiting;
        Type m_Type = Type::Clic;
        engine::Vector2 m_MousePos;  // Device pixels, y down.
        engine::Vector2 m_MouseStartPos;
        engine::Vector2 m_Pos;  // Reference units.
        engine::Vector2 m_StartPos;
        float m_Time = 0;        // Of the press; for a click, of its release.
        float m_RecordTime = 0;  // Of the latest position.
        int m_FingerID = 0;
        bool m_IsCancelled = false;

        std::string ToString() const;
    };

    // A drag younger than this, in seconds, may still become a flick, so its card is not shown yet.
    static constexpr float m_SwipeMaxDuration = 0.2f;
    // The longest swipe, in seconds.
    static constexpr float m_SwipeMaxDuration_Soft = 1.0f;
    // How long after a release a second press makes a double click, in seconds.
    static constexpr float m_DelayBefore2Clic = 0.15f;

    // What the last `HasSwipeTiming` found.
    static inline SwipeType m_SwipeType = SwipeType::None;
    static inline SwipeDirection m_SwipeDirection = SwipeDirection::None;
    // Set by a popup while it shows: no press begins or ends.
    static inline bool m_InputBlocked = false;

    // Also makes touches begin only inside the event rectangles of `MouseFingerAdv` again.
    MouseController();

    // The longest swipe, in reference units.
    static float SwipeDist();
    // Whether a drag was quick and short enough for a swipe. Notes its direction either way.
    static bool HasSwipeTiming(const Evt& evt);
    // Whether a press has strayed far enough to be a drag.
    bool HasMovedEnough(const Evt& evt) const;

    Evt& CurrentEvt() { return m_CurrentEvt; }
    const Evt& CurrentEvt() const { return m_CurrentEvt; }
    void OverrideCurrentEvent(const Evt& evt) { m_CurrentEvt = evt; }

    // From now on the drag threshold follows the window's width, and is larger where a finger covers more of it.
    void AdaptToScreen(AppStatusManager::Screen screen) { m_AdaptedTo = screen; }
    // Once a frame.
    void Update();
    // Whoever has taken the press that is going on for itself calls this after `Update`: it becomes no gesture.
    void ForgetPress();
    // Draws the event rectangles and the trail of the finger, when `m_ShowRect` or `m_ShowSnap` asks for it.
    void OnGui() const;

    bool m_DoEmit = false;

    // For developers who wonder why a finger is not heard.
    bool m_ShowRect = false;
    bool m_ShowSnap = false;
    std::function<void()> m_DrawSnapTargets;

private:
    float ThresholdMovement() const;

    void TrackPointer();
    void WaitForPress();
    void FollowPress();
    void WaitForSecondClick();
    void FollowDrag();
    void Emit(Type type, State next);

    Evt m_CurrentEvt;
    std::optional<AppStatusManager::Screen> m_AdaptedTo;
};

const char* ToString(MouseController::Type type);
const char* ToString(MouseController::State state);

}  // namespace gui
