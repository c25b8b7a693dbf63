/*
 * Places a picture button, turns the pointer's state into events and draws the picture that fits.
 * Update starts a press or adds to its time, and FollowPress then decides whether it goes on or
 * ends. m_HasBeenClicked ties these together: it is set when a press begins, cleared when it ends,
 * and also picks the texture in CurrentTexture.
 */
#include "gui/widgets/CVButton.h"

#include <utility>

#include "engine/core/Time.h"
#include "engine/imgui/GUI.h"
#include "gui/input/MouseFinger.h"
#include "gui/screen/GUIUtility.h"

namespace gui {

using namespace engine;

CVButton::CVButton(std::string name, Vector2 position, Vector2 size, const Texture* texture,
                   const Texture* greyedTexture, const Texture* clickedTexture)
    : m_BtName(std::move(name)),
      m_Texture(texture),
      m_GreyedTexture(greyedTexture),
      m_ClickedTexture(clickedTexture ? clickedTexture : texture),
      m_Position(position),
      m_Size(size) {}

Rect CVButton::GetTrueRect2() const {
    // Only the size is multiplied by m_Scale, so a button grows about its centre.
    return Rect::Around(m_BtPixelInset + Scale(GUIUtility::IpadScreen(), m_Position), Scale(m_Size, m_Scale));
}

Rect CVButton::GetTrueRect() const {
    return GUIUtility::AdaptToScreenRect(GetTrueRect2());
}

void CVButton::Update() {
    // Raised before the check, so a handler can still grey, hide or show the button for this same
    // frame.
    BTUpdate();
    if (m_Greyed || !m_Visible) return;

    if (m_HasBeenClicked) {
        m_Timer += Time::DeltaTime();
    } else if (MouseFinger::TestButtonDown(GetTrueRect())) {
        // Set before the events are raised, so a handler that clears it ends the press at once and
        // FollowPress is skipped.
        m_HasBeenClicked = true;
        m_Timer = 0;
        SimulClicked();
    }
    if (m_HasBeenClicked) FollowPress();
}

void CVButton::FollowPress() {
    // Without a handler for InputUp, even a release inside takes the other branch and can end in
    // OnInputExit.
    if (MouseFinger::TestButtonUp(GetTrueRect()) && InputUp.HasHandlers()) {
        InputUp();
    } else {
        if (m_Timer > m_ReleaseTime) Input();
        // The flag is read again because an Input handler may have cleared it; the press then ends
        // without OnInputExit.
        if (!m_HasBeenClicked || MouseFinger::TestButton(GetTrueRect())) return;
        OnInputExit();
    }
    m_HasBeenClicked = false;
}

void CVButton::SimulClicked() {
    InputDown();
    InputDownArg(*this);
}

void CVButton::Draw() {
    GUI::SetDepth(m_Layer);
    const GUIScope scope;
    const Rect where = GetTrueRect();
    if (m_AngleRotDegree != 0) GUI::RotateAroundPivot(m_AngleRotDegree, where.Center());
    GUI::DrawTexture(where, CurrentTexture());
}

const Texture* CVButton::CurrentTexture() const {
    if (m_Greyed && m_GreyedTexture) return m_GreyedTexture;
    // Reached by a greyed button too if it has no greyed texture.
    return m_HasBeenClicked && m_Texture && m_ClickedTexture ? m_ClickedTexture : m_Texture;
}

}  // namespace gui
