#pragma once

#include "engine/canvas/Toggle.h"
#include "framework/views/View.h"

// Controls that show and hide a view. Their references are filled before they start.
namespace framework {

// A click on the overlay hides the view of this object.
class ViewOverlay final : public engine::Component {
public:
    void OnOverlayClick();

    engine::Ref<engine::Button> overlay;

private:
    void Start() override;
};

// A last step for the tree of a view, whose child "Overlay" is that button.
void HideOnOverlay(engine::SceneObject& object);

// Keeps a toggle and a view in step, whichever of them changes.
class ViewToggler final : public engine::Component {
public:
    void OnVisibilityChange(const IView& view);
    void OnOverlayClick(bool value);

    engine::Ref<View> target;
    engine::Ref<engine::Toggle> toggle;

private:
    void Start() override;

    bool m_SelfChange = false;
};

}  // namespace framework
