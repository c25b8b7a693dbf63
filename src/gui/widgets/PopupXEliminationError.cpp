#include "gui/widgets/PopupXEliminationError.h"

#include "engine/core/Interpolation.h"
#include "engine/core/Time.h"
#include "engine/imgui/GUI.h"
#include "gui/screen/GUIUtility.h"

namespace gui {

using namespace engine;

namespace {

constexpr float kSlideSeconds = 0.35f;
constexpr float kStaySeconds = 3;
constexpr float kShownPart = 0.98f;

}  // namespace

PopupXEliminationError::PopupXEliminationError() : m_Texture(Texture::Load("Images/HUD/xEliminationError")) {}

void PopupXEliminationError::OpenPopup() {
    m_OpenedAt = Time::Now();
    m_RiseAtOpening = m_Rise;
}

void PopupXEliminationError::HidePopup() {
    CancelAnimation();
    m_Rise = 0;
}

void PopupXEliminationError::Update() {
    if (!m_OpenedAt) return;

    const float age = Time::Now() - *m_OpenedAt;
    const float leavingFor = age - kSlideSeconds - kStaySeconds;
    if (age < kSlideSeconds) {
        m_Rise = Interpolation::Interpol(Easing::BackEaseOut, age, m_RiseAtOpening, 1 - m_RiseAtOpening, kSlideSeconds);
    } else if (leavingFor < 0) {
        m_Rise = 1;
    } else if (leavingFor < kSlideSeconds) {
        m_Rise = Interpolation::Interpol(Easing::QuadEaseIn, leavingFor, 1, -1, kSlideSeconds);
    } else {
        HidePopup();
    }
}

void PopupXEliminationError::OnGUI() const {
    if (!IsOpen() || !m_Texture) return;
    const Vector2 size = m_Texture->Size();
    const Vector2 corner = GUIUtility::IpadScreen() - Vector2{size.x, size.y * kShownPart * m_Rise};
    GUI::DrawTexture(GUIUtility::AdaptToScreenRect(Rect::At(corner, size)), m_Texture);
}

}  // namespace gui
