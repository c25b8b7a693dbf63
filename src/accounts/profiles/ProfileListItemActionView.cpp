/*
 * Wraps any look with a button into a named action of a row: a click raises
 * onProfileListItemAction with this view, from which the listener reads the name.
 */
#include "accounts/profiles/ProfileListItemActionView.h"

#include "engine/canvas/Button.h"

namespace accounts {

using namespace engine;

ui::Node ProfileListItemActionView::Tree() {
    // The icon is sought under a child called "Sign". A look without one leaves m_Icon null, and
    // then Icon gives null and SetIcon does nothing.
    return ui::Node(m_Look).Into(m_Button).Then([this](SceneObject& object) {
        const SceneObject* const sign = object.FindChild("Sign");
        m_Icon = sign ? sign->GetComponentInChildren<Picture>() : nullptr;
    });
}

const Texture* ProfileListItemActionView::Icon() const {
    return m_Icon ? m_Icon->GetTexture() : nullptr;
}

void ProfileListItemActionView::SetIcon(const Texture* icon) {
    if (m_Icon) m_Icon->SetTexture(icon);
}

void ProfileListItemActionView::Start() {
    View::Start();
    m_Button->onClick.Add(*this, [this] { onProfileListItemAction(*this); });
}

void ProfileListItemActionView::OnEnable() {
    m_Button->SetInteractable(true);
}

void ProfileListItemActionView::OnDisable() {
    if (m_Button) m_Button->SetInteractable(false);
}

}  // namespace accounts
