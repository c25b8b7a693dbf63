/*
 * Moves the history panel between rolled up and pulled down, one step per Update. A press on the
 * tab picks the state: PUSHING from CLOSE, otherwise OPENING. Update runs the step for that state,
 * which changes the depth m_HistDecalage.y or m_ScrollHist, and FollowFinger and RollUp hand over
 * to the next state. The visible rectangle, the tile centres and the scroll limit are worked out
 * from these fields on demand, so only the tab has to be put in place afterwards. With
 * m_UserControl off, presses and steps are ignored and the depth is left to PullTo.
 */
#include "board/history/HistoryShutter.h"

#include <algorithm>

#include "board/history/EquationTile.h"
#include "engine/core/Time.h"
#include "engine/graphics/Texture.h"
#include "engine/imgui/GUI.h"
#include "engine/input/Input.h"
#include "gui/input/MouseFinger.h"
#include "gui/input/MouseFingerAdv.h"
#include "gui/screen/GUIUtility.h"

namespace board {

using namespace engine;
using gui::GUIUtility;
using gui::MouseFinger;
using gui::MouseFingerAdv;

namespace {

// Counts from the centre of the lowest band, so the gap under the visible edge is half a tile
// smaller.
constexpr float kLeastRoomBelow = 300;
constexpr float kRollUpSharePerSecond = 3;
constexpr float kScrollPerNotch = 100;

const Texture* TabPicture(bool isPulled) {
    return Texture::Load(isPulled ? "Images/Fx/btnVolet2" : "Images/Fx/btnVolet");
}

Vector2 InReferenceUnits(Vector2 pointer) {
    return GUIUtility::AdaptScreenToIpad(GUIUtility::FlipY(pointer));
}

}  // namespace

HistoryShutter::HistoryShutter() : m_BtTirette(std::make_shared<gui::CVButton>("BTTirette")) {
    if (const Texture* picture = TabPicture(true)) m_BtTirette->m_Size = Scale(picture->Size(), {2, 1});
    m_BtTirette->m_ReleaseTime = 0.1f;
    m_BtTirette->InputDown.Add(*this, [this] { OnTabPressed(); });
    PlaceTab();
}

float HistoryShutter::BoardShift() const {
    return std::max(0.0f, m_HistDecalage.y - kRoomAboveBoard);
}

Rect HistoryShutter::GetVisibleRect() const {
    return {0, 0, GUIUtility::IpadScreen().x, m_HistDecalage.y + EquationTile::kHeight / 2};
}

Vector2 HistoryShutter::TileCentre(int newerTiles) const {
    // A scroll position at the limit leaves the newest tile in the lowest band; a smaller one
    // moves the tiles down by the difference.
    const float scrolledBack = m_HistState == State::OPEN ? ScrollLimit() - Clamp(m_ScrollHist, 0, ScrollLimit()) : 0;
    return m_HistDecalage + Vector2{0, scrolledBack - EquationTile::kHeight * static_cast<float>(newerTiles)};
}

float HistoryShutter::ScrollLimit() const {
    return std::max(0.0f, m_FullHeight - EquationTile::kHeight - m_HistDecalage.y);
}

std::optional<float> HistoryShutter::FingerHeight() const {
    if (!MouseFinger::IsMultiTouch()) {
        if (Input::MouseButton()) return InReferenceUnits(Input::MousePosition()).y;
        return std::nullopt;
    }
    for (const Touch& touch : Input::Touches()) {
        if (touch.fingerId == m_FingerId) return InReferenceUnits(touch.position).y;
    }
    return std::nullopt;
}

void HistoryShutter::Update() {
    // Has to come before Scroll, which reads the slide.
    MouseFingerAdv::UpdateToucheSlide();
    if (m_UserControl) {
        switch (m_HistState) {
        case State::OPEN: Scroll(); break;
        case State::OPENING: RollUp(); break;
        case State::PUSHING: FollowFinger(); break;
        case State::CLOSE: break;
        }
    }
    PlaceTab();
}

void HistoryShutter::PullTo(float depth) {
    // The state stays as it is: under CLOSE the panel keeps this depth, but under OPENING with
    // user control on, the next Update starts to roll it up.
    m_HistDecalage.y = depth;
    m_IsPulled = true;
}

void HistoryShutter::OnTabPressed() {
    if (!m_UserControl) return;
    if (!IsClosed()) {
        m_HistState = State::OPENING;
        return;
    }
    const Rect tab = m_BtTirette->GetTrueRect2();
    for (const Touch& touch : Input::Touches()) {
        if (tab.Contains(InReferenceUnits(touch.position))) m_FingerId = touch.fingerId;
    }
    m_HistState = State::PUSHING;
    // The limit changes with the depth during the pull, so this starts beyond it. TileCentre and
    // Scroll clamp it, and the panel opens on the newest lines.
    m_ScrollHist = m_FullHeight;
    m_FingerHeight = FingerHeight().value_or(tab.Center().y);
    HistYDecal = m_FingerHeight - tab.Center().y;
}

void HistoryShutter::FollowFinger() {
    const float screenHeight = GUIUtility::IpadScreen().y;
    if (const std::optional<float> height = FingerHeight()) {
        m_FingerHeight = *height;
        m_HistDecalage.y = std::min(m_FingerHeight + HistYDecal, screenHeight - kLeastRoomBelow);
    } else {
        // On a screen 768 high, a release at height 300 with the depth also 300 rolls up, as 300 <
        // 468. At 500 the depth is capped at 468, and 500 < 300 fails, so it stays open.
        m_HistState = m_FingerHeight < screenHeight - m_HistDecalage.y ? State::OPENING : State::OPEN;
        m_IsPulled = true;
    }
}

void HistoryShutter::RollUp() {
    if (m_BtTirette->m_HasBeenClicked) return;
    // The speed falls with the depth: at 400, a frame of 0.02 seconds takes off 24. The snap to
    // kRolledUp below ends the roll, also after a long frame that overshoots.
    m_HistDecalage.y -= kRollUpSharePerSecond * m_HistDecalage.y * Time::DeltaTime();
    if (m_HistDecalage.y > kRolledUp.y) return;
    m_HistDecalage = kRolledUp;
    m_HistState = State::CLOSE;
    m_IsPulled = false;
}

void HistoryShutter::DrawScrollBar() {
    constexpr float kStripWidth = 24;
    if (m_HistState != State::OPEN) return;
    const Rect view = GetVisibleRect();
    const Rect strip = GUIUtility::AdaptToScreenRect({view.XMax() - kStripWidth, 0, kStripWidth, view.height});
    const float pixels = GUIUtility::AdaptScreenHeightFactor();
    const Vector2 before{0, std::min(m_ScrollHist, ScrollLimit()) * pixels};
    // The content is taller than the strip by exactly the scroll limit in pixels, so the bar's
    // travel matches it. Differences below one pixel are ignored, or rounding in the conversion
    // could shift the lines.
    const Vector2 after = GUI::BeginScrollView(strip, before, {0, 0, 0, strip.height + ScrollLimit() * pixels},
                                               ScrollBar::WhenNeeded, ScrollBar::Always);
    GUI::EndScrollView();
    if (m_UserControl && std::abs(after.y - before.y) >= 1) m_ScrollHist = after.y / pixels;
}

void HistoryShutter::Scroll() {
    // A window that has become lower must not take the tab out of reach. The lines go up with it.
    const float excess = std::max(0.0f, m_HistDecalage.y + EquationTile::kHeight - GUIUtility::IpadScreen().y);
    m_HistDecalage.y -= excess;
    // The limit grows by what the depth loses, so the distance scrolled back stays the same.
    m_ScrollHist += excess;

    float pulledDown = Input::Wheel() * kScrollPerNotch;
    if (MouseFingerAdv::m_SlideID != MouseFingerAdv::kNoFinger) {
        pulledDown = MouseFingerAdv::getSlideValue() / GUIUtility::AdaptScreenHeightFactor();
    }
    // The inner minimum matters after opening: with a full height of 1000 and a limit of 600, a
    // pull of 100 gives 500. Without it, 900 would be clamped to 600 and the pull lost.
    m_ScrollHist = Clamp(std::min(m_ScrollHist, ScrollLimit()) - pulledDown, 0, ScrollLimit());
}

// The tab hangs from the lower edge, and folds inside once it has been pulled.
void HistoryShutter::PlaceTab() {
    const float fromEdge = (m_IsPulled ? -0.5f : 0.5f) * m_BtTirette->m_Size.y;
    m_BtTirette->m_BtPixelInset = {m_HistDecalage.x, GetVisibleRect().YMax() + fromEdge};
    m_BtTirette->m_Texture = m_BtTirette->m_ClickedTexture = TabPicture(m_IsPulled);
}

}  // namespace board
