/*
 * Shows a message in front of the main camera until it is clicked or its time runs out. Start
 * notes the time, places the popup and blocks the game's mouse input, and OnDestroy lifts the
 * block. Update watches for the click or the timeout and ends through Kill. The text is set by
 * both SetMessage and Start, so a message may be given before or after the start.
 */
#include "gui/widgets/Popup.h"

#include "engine/core/Time.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "gui/input/MouseController.h"
#include "gui/text/TextManager.h"
#include "gui/text/TextMesh.h"

namespace gui {

using namespace engine;

void Popup::SetMessage(std::string message, Message kind) {
    m_MyMessage = std::move(message);
    m_Kind = kind;
    ShowMessage();
}

void Popup::Kill() {
    Object().Destroy();
}

void Popup::Start() {
    m_TimeStamp = Time::Now();
    ShowMessage();
    if (const Camera* camera = Camera::Main()) {
        // Two units along z from the camera. Scaling by the orthographic size keeps the same share
        // of the view at any zoom: size 5 gives a scale of 5 by 4.
        Object().SetPosition(camera->Object().Position() + Vector3{0, 0, 2});
        Object().m_LocalScale = {camera->m_OrthographicSize, 0.8f * camera->m_OrthographicSize, 1};
    }
    MouseController::m_InputBlocked = true;
}

void Popup::Update() {
    // Remembers where the press began. Both press and release must be over the popup, so a drag
    // that starts or ends elsewhere does not close it.
    if (Input::MouseButtonDown()) m_IsPressed = IsPointerOver();
    const bool isClicked = m_IsPressed && Input::MouseButtonUp() && IsPointerOver();
    if (isClicked || Time::Now() - m_TimeStamp > m_Timer) Kill();
}

// Here and not in `Kill`: a scene change must not leave the game deaf.
void Popup::OnDestroy() {
    MouseController::m_InputBlocked = false;
}

void Popup::ShowMessage() const {
    // Without such a child the message is only stored.
    auto* localizer = Object().GetComponentInChildren<TextMeshLocalizer>();
    if (!localizer) return;
    localizer->Key = m_MyMessage;
    localizer->m_UseTextMgr = m_Kind == Message::Key;
    // A key is looked up in the TextManager; any other message is shown word for word.
    localizer->SetText(m_Kind == Message::Key ? TextManager::Instance().Get(m_MyMessage) : m_MyMessage);
}

bool Popup::IsPointerOver() const {
    const Camera* camera = Camera::Main();
    // With no main camera nothing counts as a click, and the timer alone closes the popup.
    if (!camera) return false;
    const Vector2 pointer = Input::MousePosition();
    // The click area is scaled to world units and the pointer is converted to world coordinates,
    // so the two can be compared.
    const Rect area = Rect::Around(Object().Position().XY(), Scale(m_ClickArea, Object().WorldScale().XY()));
    return area.Contains(camera->ScreenToWorldPoint({pointer.x, pointer.y, 0}).XY());
}

}  // namespace gui
