/*
 * Turns the raw state of the pointer into clicks, double clicks and drags. Each Update refreshes
 * the position and then runs the step for the current state, which may change the state and emit
 * an event. A press becomes a drag once it has moved far enough; released before that, it waits
 * for a second tap or the end of a delay to settle which click it was. One event record is reused
 * throughout, so its start values last only until the next press.
 */
#include "gui/input/MouseController.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include <fmt/format.h>

#include "engine/core/StaticReset.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "gui/debug/DebugManager.h"
#include "gui/input/MouseFinger.h"
#include "gui/input/MouseFingerAdv.h"
#include "gui/screen/GUIUtility.h"

namespace gui {

using namespace engine;

namespace {

using SwipeDirection = MouseController::SwipeDirection;
using SwipeType = MouseController::SwipeType;

constexpr float kDragThresholdInUnits = 12;
constexpr float kDragThresholdOnSmallScreens = 32;
constexpr float kDragThresholdInPixels = 36;
// How far, in degrees, a swipe may stray from an axis and still count as along it.
constexpr float kSwipeTolerance = 35;

const StaticReset reset{[] {
    MouseController::m_SwipeType = SwipeType::None;
    MouseController::m_SwipeDirection = SwipeDirection::None;
    MouseController::m_InputBlocked = false;
}};

void ReadPosition(MouseController::Evt& evt, float lift = 0) {
    // After the flip y grows downwards, so subtracting the lift moves the point up the screen. The
    // adapted position is derived from the lifted one.
    evt.m_MousePos = GUIUtility::FlipY(MouseFingerAdv::InputPos()) - Vector2{0, lift};
    evt.m_Pos = GUIUtility::AdaptScreenToIpad(evt.m_MousePos);
}

bool IsReleased() {
    // While input is blocked nothing counts as released, so an open press or drag stays open.
    if (MouseController::m_InputBlocked) return false;
    // The mouse reports a release in one frame only, and a popup may have hidden that frame.
    return MouseFingerAdv::InputButtonUp() || (!MouseFinger::IsMultiTouch() && !MouseFingerAdv::InputButton());
}

bool IsMasterFingerDown(MouseController::State state) {
    // A lifted finger leaves its id to the next touch, wherever that lands. Only a second tap is the same gesture.
    if (state == MouseController::State::AfterFirstUp) return MouseFingerAdv::MasterTapCount() > 1;
    return MouseFingerAdv::CheckStillTouching(MouseFingerAdv::m_MasterFinger);
}

// Absolute values fold the movement into one quadrant, from 0 degrees for level to 90 for upright.
// Above 55 is vertical, below 35 horizontal, and the rest diagonal: (30, 40) lies at about 53
// degrees and is diagonal.
SwipeType TypeOfSwipe(Vector2 movement) {
    const Vector2 heading = movement.Normalized();
    const float degreesOffLevel =
        std::atan2(std::abs(heading.y), std::abs(heading.x)) * 180 / std::numbers::pi_v<float>;
    if (degreesOffLevel > 90 - kSwipeTolerance) return SwipeType::Vertical;
    return degreesOffLevel < kSwipeTolerance ? SwipeType::Horizontal : SwipeType::Diagonal;
}

// The comparisons are strict, so a movement of 0 along an axis counts as left or up.
SwipeDirection DirectionOfSwipe(SwipeType type, Vector2 movement) {
    const bool right = movement.x > 0;
    const bool down = movement.y > 0;
    if (type == SwipeType::Vertical) return down ? SwipeDirection::Down : SwipeDirection::Up;
    if (type == SwipeType::Horizontal) return right ? SwipeDirection::Right : SwipeDirection::Left;
    if (down) return right ? SwipeDirection::DownRight : SwipeDirection::DownLeft;
    return right ? SwipeDirection::UpRight : SwipeDirection::UpLeft;
}

}  // namespace

const char* ToString(MouseController::Type type) {
    // The names stand in the order of the enum; a value past the last makes `at` throw.
    constexpr std::array kNames{"Clic", "DoubleClic", "LongHold", "LongClic", "DragStart", "DragMove", "DragEnd"};
    return kNames.at(static_cast<std::size_t>(type));
}

const char* ToString(MouseController::State state) {
    constexpr std::array kNames{"Waiting", "AfterClic", "AfterFirstUp", "Draging", "DuringLongClic"};
    return kNames.at(static_cast<std::size_t>(state));
}

std::string MouseController::Evt::ToString() const {
    return fmt::format("Evt: {} {} {} {} ({:.2f}, {:.2f})", m_Time, m_FingerID, gui::ToString(m_State),
                       gui::ToString(m_Type), m_MousePos.x, m_MousePos.y);
}

MouseController::MouseController() {
    MouseFingerAdv::m_EventRectForced = MouseFinger::IsMultiTouch();
}

float MouseController::SwipeDist() {
    return 2 * AppStatusManager::CardSize;
}

// Sets the shared swipe type and direction even when the answer is false. The answer says only
// that the movement is recent and short enough: with cards of 72 the limit is 144, which still
// passes.
bool MouseController::HasSwipeTiming(const Evt& evt) {
    const Vector2 movement = evt.m_Pos - evt.m_StartPos;
    m_SwipeType = TypeOfSwipe(movement + Vector2{0, AppStatusManager::CardFingerDistanceY});
    m_SwipeDirection = DirectionOfSwipe(m_SwipeType, movement);
    return Time::Now() - evt.m_Time <= m_SwipeMaxDuration_Soft && movement.Magnitude() <= SwipeDist();
}

bool MouseController::HasMovedEnough(const Evt& evt) const {
    return Distance(evt.m_MousePos, evt.m_MouseStartPos) > ThresholdMovement();
}

float MouseController::ThresholdMovement() const {
    // Without a screen class the threshold is a plain 36 pixels. With one, it scales with the
    // screen: a large screen with a width factor of 2 gives 12 * 2 = 24.
    if (!m_AdaptedTo) return kDragThresholdInPixels;
    const bool isLarge = *m_AdaptedTo == AppStatusManager::Screen::Large;
    return (isLarge ? kDragThresholdInUnits : kDragThresholdOnSmallScreens) * GUIUtility::AdaptScreenWidthFactor();
}

void MouseController::Update() {
    TrackPointer();
    switch (m_CurrentEvt.m_State) {
    case State::Waiting: WaitForPress(); break;
    case State::AfterClic: FollowPress(); break;
    case State::AfterFirstUp: WaitForSecondClick(); break;
    case State::Draging: FollowDrag(); break;
    case State::DuringLongClic: break;
    }
    if (MouseFinger::IsMultiTouch()) {
        DebugManager::RegisterIPhoneTouch(static_cast<int>(Input::Touches().size()));
    }
}

// Abandons an open press or drag without a closing event, and withdraws an event that was just
// emitted.
void MouseController::ForgetPress() {
    m_CurrentEvt.m_State = State::Waiting;
    m_DoEmit = false;
}

void MouseController::TrackPointer() {
    // With touch, the record keeps its last position while the tracked finger is not down.
    if (MouseFinger::IsMultiTouch() && !IsMasterFingerDown(m_CurrentEvt.m_State)) return;
    m_DoEmit = false;
    ReadPosition(m_CurrentEvt);
    m_CurrentEvt.m_RecordTime = Time::Now();
}

void MouseController::WaitForPress() {
    // Lets go of the last gesture's finger before a new press is looked for.
    MouseFingerAdv::m_MasterFinger = MouseFingerAdv::kNoFinger;
    if (!MouseFingerAdv::InputButtonDown()) return;

    // A finger has only now become the one to track.
    TrackPointer();
    // Two starts are kept: this one for the drag threshold, the adapted one for measuring swipes.
    m_CurrentEvt.m_MouseStartPos = m_CurrentEvt.m_MousePos;
    m_CurrentEvt.m_StartPos = m_CurrentEvt.m_Pos;
    m_CurrentEvt.m_Time = Time::Now();
    m_CurrentEvt.m_State = State::AfterClic;
}

void MouseController::FollowPress() {
    const bool hasMoved = HasMovedEnough(m_CurrentEvt);
    if (!IsReleased()) {
        if (hasMoved) Emit(Type::DragStart, State::Draging);
    } else if (hasMoved) {
        // The pointer moved far and was let go before any update saw a drag, so DragEnd comes
        // without a DragStart.
        FollowDrag();
    } else {
        // Restarts the clock, so that the wait for a second click counts from the release and not
        // from the press. Nothing is emitted yet; a single click is reported only after that wait.
        m_CurrentEvt.m_Time = Time::Now();
        m_CurrentEvt.m_Type = Type::Clic;
        m_CurrentEvt.m_State = State::AfterFirstUp;
    }
}

void MouseController::WaitForSecondClick() {
    // The first finger is still master, so the second tap shows only in its tap count.
    if (MouseFingerAdv::MasterTapCount() > 1 || MouseFingerAdv::InputButtonDown()) {
        Emit(Type::DoubleClic, State::Waiting);
    } else if (Time::Now() - m_CurrentEvt.m_Time > m_DelayBefore2Clic) {
        Emit(Type::Clic, State::Waiting);
    }
}

void MouseController::FollowDrag() {
    // Replaces the position that Update has just read by the lifted one. With CardFingerDistanceY
    // at 0 the two are the same.
    ReadPosition(m_CurrentEvt, AppStatusManager::CardFingerDistanceY);
    // A mouse may leave the window, but must take no card out of sight.
    const Vector2 screen = GUIUtility::IpadScreen();
    Vector2& place = m_CurrentEvt.m_Pos;
    // Only the adapted position is held inside the screen: at a width of 1024, an x of 1100
    // becomes 1024, while m_MousePos keeps the raw place.
    place = {std::clamp(place.x, 0.0f, screen.x), std::clamp(place.y, 0.0f, screen.y)};
    if (IsReleased()) {
        Emit(Type::DragEnd, State::Waiting);
    } else {
        Emit(Type::DragMove, State::Draging);
    }
}

// Calls nobody, but marks the record as holding an event. Its state is already the next one, so a
// DragStart carries `Draging` and a DragEnd carries `Waiting`.
void MouseController::Emit(Type type, State next) {
    m_CurrentEvt.m_Type = type;
    m_CurrentEvt.m_State = next;
    m_DoEmit = true;
}

}  // namespace gui
