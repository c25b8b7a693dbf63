#include "accounts/accessibility/AccessibilitySettingMenuView.h"

#include "accounts/accessibility/AccessibilityManager.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/kit/Kit.h"
#include "framework/kit/SpokenName.h"
#include "framework/views/ViewSwitches.h"

namespace accounts {

using namespace engine;
using namespace framework::kit;

// clang-format off
Node AccessibilitySettingMenuView::Tree() {
    return DialogLayer("AccessibilityMenu", {
        Backdrop("Overlay"),
        Sheet("Sheet", 580, Seal("Icons/Accessibility", kPlum), {
            Text("Title", kTitle, "Corvane.Accessibility.Title"),
            Column("Rows", {.gap = 8}, {
                Switch("Navigation", "Corvane.Accessibility.Navigation", "Icons/Step").Into(m_AccessibilityToggler),
                Switch("Reader", "Corvane.Accessibility.Reader", "Icons/Speaker").Into(m_AccessibilityReaderToggler),
                Column("Rate", {.padding = {14, 16, 10}, .gap = 4}, {
                    Text("Label", kLabel, "Corvane.Accessibility.SpeechRate"),
                    Row("Line", {.gap = 16}, {
                        Sign("Slow", "Icons/Slow", 36),
                        SliderBar("Slider", {.max = ScreenReader::kFastestRate}).Grow()
                            .With<SpokenName>("Corvane.Accessibility.SpeechRate").Into(m_SpeechRatioSlider),
                        Sign("Fast", "Icons/Fast", 36),
                    }),
                }).Plate(kWell),
            }),
            CloseButton("Close").With<SpokenName>("Corvane.Spoken.Close").OnClick([this] { SetVisible(false); }),
        }),
    }).Then(framework::HideOnOverlay);
}
// clang-format on

void AccessibilitySettingMenuView::Inject(Container& container) {
    container.Fill(m_AccessibilityManager, m_Analytics);
}

void AccessibilitySettingMenuView::Start() {
    View::Start();
    m_AccessibilityToggler->SetOn(m_AccessibilityManager->IsEnabled());
    m_AccessibilityReaderToggler->SetInteractable(m_AccessibilityToggler->IsOn());
    m_AccessibilityReaderToggler->SetOn(m_AccessibilityManager->IsReaderEnabled());
    m_SpeechRatioSlider->SetValue(static_cast<float>(m_AccessibilityManager->SpeechRate()));

    m_AccessibilityToggler->onValueChanged.Add(*this, [this](bool on) { OnAccessibilityToggle(on); });
    m_AccessibilityReaderToggler->onValueChanged.Add(*this, [this](bool on) { OnAccessibilityReaderToggle(on); });
    m_SpeechRatioSlider->onValueChanged.Add(*this, [this](float) { OnSpeechRateSliderChanged(); });
}

void AccessibilitySettingMenuView::OnAccessibilityToggle(bool enable) {
    m_AccessibilityManager->SetEnable(enable);
    m_AccessibilityReaderToggler->SetInteractable(enable);
    Report("Toggle Accessibility Navigation", enable);
    if (!enable) m_AccessibilityReaderToggler->SetOn(false);
}

void AccessibilitySettingMenuView::OnAccessibilityReaderToggle(bool enable) {
    Report("Toggle Accessibility Reader", enable);
    m_AccessibilityManager->SetReaderEnabled(enable);
}

void AccessibilitySettingMenuView::OnSpeechRateSliderChanged() {
    m_AccessibilityManager->SetSpeechRate(RoundToInt(m_SpeechRatioSlider->Value()));
}

void AccessibilitySettingMenuView::Report(const char* event, bool enable) {
    m_Analytics->LogEvent(event, {{"enable", enable}});
}

}  // namespace accounts
