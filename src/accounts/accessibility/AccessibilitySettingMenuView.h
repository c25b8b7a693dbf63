#pragma once

#include "engine/canvas/Slider.h"
#include "engine/canvas/Toggle.h"
#include "framework/views/View.h"

namespace framework {
class IAnalytics;
}

namespace accounts {

class AccessibilityManager;

// The dialog that switches the screen reader and sets how fast it speaks. It starts hidden.
class AccessibilitySettingMenuView : public framework::View {
public:
    AccessibilitySettingMenuView() : View(Starts::Hidden) {}

    engine::ui::Node Tree() override;
    void Inject(engine::Container& container) override;

    void OnAccessibilityToggle(bool enable);
    void OnAccessibilityReaderToggle(bool enable);
    void OnSpeechRateSliderChanged();

protected:
    void Start() override;

private:
    void Report(const char* event, bool enable);

    AccessibilityManager* m_AccessibilityManager = nullptr;
    framework::IAnalytics* m_Analytics = nullptr;
    engine::Ref<engine::Toggle> m_AccessibilityToggler;
    engine::Ref<engine::Toggle> m_AccessibilityReaderToggler;
    engine::Ref<engine::Slider> m_SpeechRatioSlider;
};

}  // namespace accounts
