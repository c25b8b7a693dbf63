#pragma once

#include "accounts/accessibility/ScreenReader.h"
#include "engine/core/Record.h"

namespace engine {
class Container;
}

namespace accounts {

// Sets the screen reader up, and is the way to it for the settings and all else. As a stub it switches it off for good.
class AccessibilityManager {
public:
    struct Options {
        bool useStub = false;
        bool isEnabled = false;
        bool isReaderEnabled = false;
        bool isTouchBlockerEnabled = false;
        bool saveEnabledState = false;
        ENGINE_FIELDS(useStub, isEnabled, isReaderEnabled, isTouchBlockerEnabled, saveEnabledState)
    };

    AccessibilityManager(ScreenReader& manager, const Options& options);

    ScreenReader& Manager() const { return *m_Manager; }
    bool UseStub() const { return m_UseStub; }
    bool IsTouchBlockerEnabled() const { return m_IsTouchBlockerEnabled; }
    // Whether the user wants it, and whether it is at work.
    bool IsEnabled() const { return Manager().IsEnabled(); }
    bool IsActived() const { return Manager().IsActive(); }
    bool IsReaderEnabled() const { return Manager().IsReaderEnabled(); }
    // From 0 to ScreenReader::kFastestRate.
    int SpeechRate() const { return Manager().SpeechRate(); }

    // A change is said aloud.
    void SetEnable(bool enable);
    void SetReaderEnabled(bool enable) { Manager().SetReaderEnabled(enable); }
    void SetSpeechRate(int rate) { Manager().SetSpeechRate(rate); }

private:
    engine::Ref<ScreenReader> m_Manager;
    bool m_UseStub;
    bool m_IsTouchBlockerEnabled;
};

// Binds the AccessibilityManager, with a screen reader of its own unless it is given one.
// Install it before the LocaleManager is made, which tells the reader the language.
struct AccessibilityInstaller {
    using Settings = AccessibilityManager::Options;

    void InstallBindings(engine::Container& container) const;

    Settings settings;
    engine::Ref<ScreenReader> manager{};
};

}  // namespace accounts
