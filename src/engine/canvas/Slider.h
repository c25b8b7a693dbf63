#pragma once

#include <string>

#include "engine/canvas/Control.h"
#include "engine/core/Event.h"

namespace engine {

struct SliderSettings {
    float min = 0;
    float max = 1;
    bool wholeNumbers = false;
    // Paths of two children that show the value, if they are there: by its width, and by its place in its parent.
    std::string fill = "Fill";
    std::string handle = "Handle";
};

// A number between two limits that a finger moves from left to right. It starts at the lower one.
// Not interactable, it is a progress bar. Setting it from code raises its event as the finger does.
class Slider : public Control {
public:
    explicit Slider(SliderSettings settings = {}) : m_Settings(std::move(settings)), m_Value(m_Settings.min) {}

    float Value() const { return m_Value; }
    float Min() const { return m_Settings.min; }
    float Max() const { return m_Settings.max; }

    void SetValue(float value);
    void SetValueWithoutNotify(float value);
    void SetRange(float min, float max);

    void OnPointerDown(const PointerData& pointer) override { OnPointerHeld(pointer); }
    void OnPointerHeld(const PointerData& pointer) override;
    bool TakesDrag(Axis) const override { return true; }

    // Only for a real change.
    Event<float> onValueChanged;

protected:
    void OnCreate() override { ShowValue(); }

private:
    CanvasRect* Part(const std::string& path) const;
    void ShowValue();

    SliderSettings m_Settings;
    float m_Value;
};

}  // namespace engine
