#include "accounts/accessibility/AccessibleBypassComponents.h"

#include "accounts/accessibility/AccessibilityManager.h"
#include "engine/canvas/CanvasRect.h"
#include "framework/localization/Localizer.h"

namespace accounts {

using namespace engine;

void AccessibleBypassComponent::Inject(Container& container) {
    m_Manager = container.TryResolve<AccessibilityManager>();
}

void AccessibleBypassComponent::Start() {
    if (!m_Manager || m_Manager->UseStub()) Object().SetActive(false);
}

framework::Localizer* AccessibleBypassLocalizedText::Localizer() const {
    return Object().GetComponent<framework::Localizer>();
}

void AccessibleBypassLocalizedTextContainerLabel::Update() {
    std::string joined;
    int count = 0;
    for (const auto* text : parent->GetComponentsInChildren<AccessibleBypassLocalizedText>()) {
        if (text->Object().IsActiveInHierarchy()) joined += (count++ ? " " : "") + text->Component().Text();
    }
    if (std::exchange(m_LocalizedTextsCount, count) != count) Component().SetText(joined);
}

void AccessibleBypassButton::Start() {
    if (target && &target->Object() == &Object()) throw ArgumentError("Target must be different from this gameobject");
    AccessibleBypassComponent::Start();
    Component().onClick.Add(*this, [this] { OnClick(); });
}

void AccessibleBypassButton::OnClick() {
    if (!target) return;
    const Vector2 middle = FlipY(target->GetRect().Pen().Bounds().Center());
    Send(*target, {.position = middle, .pressPosition = middle});
}

void AccessibleByPassPointerDownUpHandlerButton::Send(Control& control, const PointerData& pointer) {
    control.OnPointerDown(pointer);
    control.OnPointerUp(pointer);
}

}  // namespace accounts
