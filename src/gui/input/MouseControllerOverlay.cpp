/*
 * Draws a developer's view of the pointer: first the finger, the state and the positions as text,
 * then the event rectangles or the snap targets if asked for, and last the trail as coloured
 * squares.
 */
#include <fmt/format.h>

#include "engine/imgui/GUI.h"
#include "engine/input/Input.h"
#include "gui/input/MouseController.h"
#include "gui/input/MouseFingerAdv.h"
#include "gui/screen/GUIUtility.h"

namespace gui {

using namespace engine;

namespace {

Color ColorOf(TouchPhase phase) {
    switch (phase) {
    case TouchPhase::Began: return {0, 0, 1, 1};
    case TouchPhase::Moved: return {0, 1, 0, 1};
    case TouchPhase::Stationary: return {1, 0, 0, 1};
    case TouchPhase::Ended: return {1, 0.92f, 0.02f, 1};
    // Black stands for a cancelled touch.
    default: return {0, 0, 0, 1};
    }
}

void DrawLine(float y, std::string_view text) {
    GUI::Label(GUIUtility::AdaptToScreenRect({20, y, 300, 40}), text);
}

void DrawPosition(float y, Vector2 position) {
    DrawLine(y, fmt::format("Pos : ({:.2f}, {:.2f})", position.x, position.y));
}

}  // namespace

void MouseController::OnGui() const {
    if (!m_ShowRect && !m_ShowSnap) return;

    DrawLine(200, fmt::format("Finger ID : {}", MouseFingerAdv::m_MasterFinger));
    DrawLine(240, fmt::format("Current Event : {}", ToString(m_CurrentEvt.m_State)));
    // In the debug mode `InputPos` also records a sample, so drawing this text lengthens the trail
    // drawn below.
    DrawPosition(320, MouseFingerAdv::InputPos());
    DrawPosition(400, MouseFingerAdv::GetTouchPosRatio());

    if (m_ShowRect) {
        const Texture* frame = Texture::Load("Images/Fx/DebugRect");
        for (const Rect& rect : MouseFingerAdv::EventRects()) GUI::DrawTexture(rect, frame);
    }
    if (m_ShowSnap && m_DrawSnapTargets) m_DrawSnapTargets();
    for (const auto& sample : MouseFingerAdv::TouchTrail()) {
        // Samples have y up while the interface draws with y down, so without the flip the trail
        // would be mirrored top to bottom.
        GUI::FillRect(Rect::Around(GUIUtility::FlipY(sample.m_Pos), {5, 5}), ColorOf(sample.m_TouchPhase));
    }
}

}  // namespace gui
