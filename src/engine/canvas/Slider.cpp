#include "engine/canvas/Slider.h"

#include "engine/canvas/CanvasRect.h"

namespace engine {

void Slider::SetValue(float value) {
    const float before = m_Value;
    SetValueWithoutNotify(value);
    if (m_Value != before) onValueChanged(m_Value);
}

void Slider::SetValueWithoutNotify(float value) {
    m_Value = Clamp(m_Settings.wholeNumbers ? Round(value) : value, Min(), Max());
    ShowValue();
}

void Slider::SetRange(float min, float max) {
    m_Settings.min = min;
    m_Settings.max = max;
    SetValue(m_Value);
}

void Slider::OnPointerHeld(const PointerData& pointer) {
    const CanvasRect* const handle = Part(m_Settings.handle);
    CanvasRect& track = handle ? *handle->Parent() : GetRect();
    SetValue(Lerp(Min(), Max(), DivideOr(track.ToLocal(pointer.position).x, track.Width(), 0)));
}

CanvasRect* Slider::Part(const std::string& path) const {
    SceneObject* const child = Object().FindChild(path);
    return child ? &CanvasRect::Of(*child) : nullptr;
}

void Slider::ShowValue() {
    const float share = DivideOr(m_Value - Min(), Max() - Min(), 0);
    if (CanvasRect* fill = Part(m_Settings.fill)) {
        fill->Place([share](Placement& placement) {
            placement.anchor = placement.pivot = kLeft;
            placement.width.length = Percent(100 * share);
        });
    }
    if (CanvasRect* handle = Part(m_Settings.handle)) {
        handle->Place([share](Placement& placement) { placement.anchor = Vector2{share, 0.5f}; });
    }
}

}  // namespace engine
