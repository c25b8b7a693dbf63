#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/canvas/Canvas.h"
#include "engine/core/Record.h"
#include "engine/os/Speech.h"
#include "framework/localization/ILocaleHandler.h"

namespace accounts {

// Keeps the ring of the keys on every screen, and reads aloud what it comes to, by keys or by a touch. A new screen or
// dialog is read from its heading on. Left alone it is off.
// It speaks only on screens that have a FocusRing, so the game itself is silent.
class ScreenReader : public engine::Component, public framework::ILocaleHandler {
public:
    // The slowest rate is 0.
    static constexpr int kFastestRate = 10;

    // On an object of its own, which outlives the scenes.
    static ScreenReader& Create();

    // Whether the user wants it, and whether it can be there at all.
    bool IsEnabled() const { return m_Choices.isEnabled.value_or(isEnabledByDefault); }
    bool IsActive() const { return IsEnabled() && IsRunning(); }
    bool IsReaderEnabled() const { return m_Choices.isReaderEnabled; }
    int SpeechRate() const { return m_Choices.speechRate; }
    // "Read aloud, Yes"
    static std::string Describe(const engine::Control& control);

    // Forgets what it has read.
    void Reinitialize();
    // Says so.
    void Enable(bool enabled);
    // Without this it is the ring alone.
    void SetReaderEnabled(bool enabled);
    void SetSpeechRate(int rate);
    // From now on the user's choices outlive the program, and those of the last time hold again.
    void SetSavesChoices(bool saves);
    void OnLocaleSet(const framework::Glocale& locale, const framework::Glocale& localeUI) override;

    bool isEnabledByDefault = false;
    // A tap only moves the ring, and a double tap presses what it is on.
    bool blocksTouches = false;
    std::shared_ptr<engine::ISpeech> speech;

protected:
    void OnCreate() override;
    void LateUpdate() override;

private:
    class TouchBlocker;

    struct Choices {
        std::optional<bool> isEnabled;
        bool isReaderEnabled = false;
        int speechRate = kFastestRate / 2;
        ENGINE_FIELDS(isEnabled, isReaderEnabled, speechRate)
    };

    void Keep() const;
    void Follow(engine::Control& target);
    void Say(const std::string& text) const;

    Choices m_Choices;
    bool m_SavesChoices = false;
    std::string m_Language;
    engine::Ref<engine::SceneObject> m_TouchBlocker;
    engine::Ref<engine::Control> m_Touched;
    // What it has read last.
    engine::Ref<engine::Canvas> m_Screen;
    engine::Ref<engine::Control> m_Target;
    std::string m_Description;
};

}  // namespace accounts
