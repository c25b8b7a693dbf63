/*
 * Connects clicks and toggle changes to the visibility of a view. Both components subscribe when
 * they start, and the toggler listens to both its view and its toggle, so a flag marks the changes
 * that the toggle began.
 */
#include "framework/views/ViewSwitches.h"

#include "engine/core/ScopeExit.h"

namespace framework {

using namespace engine;

void ViewOverlay::OnOverlayClick() {
    if (IView* view = Object().GetComponent<IView>()) view->SetVisible(false);
}

void ViewOverlay::Start() {
    Required(overlay, "Missing overlay").onClick.Add(*this, [this] { OnOverlayClick(); });
}

void HideOnOverlay(SceneObject& object) {
    object.AddComponent<ViewOverlay>().overlay = ui::Node::Get<Button>(object, "Overlay");
}

void ViewToggler::OnVisibilityChange(const IView& view) {
    if (!m_SelfChange && toggle) toggle->SetOn(view.Visible());
}

void ViewToggler::OnOverlayClick(bool value) {
    m_SelfChange = true;
    // Clears the flag even when SetVisible throws; left set, it would make the toggle ignore the
    // view from then on.
    const ScopeExit done([this] { m_SelfChange = false; });
    if (target) target->SetVisible(value);
}

void ViewToggler::Start() {
    Required(target, "Missing target").OnVisibleChange().Add(*this, [this](IView& view) { OnVisibilityChange(view); });
    Required(toggle, "Missing toggle").onValueChanged.Add(*this, [this](bool value) { OnOverlayClick(value); });
}

}  // namespace framework
