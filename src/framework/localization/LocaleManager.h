#pragma once

#include <string_view>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "engine/core/Errors.h"
#include "framework/localization/ILocaleHandler.h"

namespace framework {

ENGINE_ERROR_KIND(ArgumentOutOfRangeError, engine::ArgumentError);

// Knows which languages there are and which is chosen, and tells its handlers of every change, within the call.
// It starts with the defaults of its settings, and remembers no choice beyond its own life.
// A handler that is an owner, as every component is, needn't unregister when it ends.
class LocaleManager : public engine::IInitializable {
public:
    LocaleManager(const LocaleSettings& localeSettings, std::vector<ILocaleHandler*> handlers);

    bool Initialized() const { return m_CurrentLocale && m_CurrentLocaleUI; }
    const std::vector<const Glocale*>& AvailableLocales() const { return m_Locales; }
    const Glocale& DefaultLocale() const { return *m_DefaultLocale; }
    const Glocale& DefaultLocaleUI() const { return *m_DefaultLocaleUI; }
    const Glocale& CurrentLocale() const { return *m_CurrentLocale; }
    const Glocale& CurrentLocaleUI() const { return *m_CurrentLocaleUI; }
    // None if no available locale has exactly that culture name.
    const Glocale* GetLocale(std::string_view localeName) const;
    const Glocale* GetLocale(const CultureInfo& culture) const { return GetLocale(culture.name); }
    bool IsAvailable(const Glocale& locale) const;
    bool IsAvailable(std::string_view localeName) const { return GetLocale(localeName); }
    bool IsAvailable(const CultureInfo& culture) const { return GetLocale(culture); }
    bool IsLocaleHandlerRegistered(const ILocaleHandler& handler) const;

    void Initialize() override { NotifyHandlers(); }
    // Starts again from other settings, and tells nobody.
    void SetLocaleSettings(const LocaleSettings& localeSettings);
    void RegisterLocale(const Glocale& locale);
    void UnregisterLocale(const Glocale& locale);
    // The handler is told the current locales at once.
    void RegisterLocaleHandler(ILocaleHandler& handler);
    void UnregisterLocaleHandler(const ILocaleHandler& handler);

    // All of these throw ArgumentOutOfRangeError for a locale that isn't available.
    void SetLocale(const Glocale& locale) { Change(m_CurrentLocale, locale); }
    void SetLocale(std::string_view localeName) { SetLocale(Existing(localeName)); }
    void SetLocale(const CultureInfo& culture) { SetLocale(Existing(culture)); }
    void SetLocaleUI(const Glocale& locale) { Change(m_CurrentLocaleUI, locale); }
    void SetLocaleUI(std::string_view localeName);
    void SetLocaleUI(const CultureInfo& culture) { SetLocaleUI(culture.name); }
    void SetDefaultLocale(const Glocale& locale) { m_DefaultLocale = &Available(locale); }
    void SetDefaultLocale(std::string_view localeName) { SetDefaultLocale(Existing(localeName)); }
    void SetDefaultLocale(const CultureInfo& culture) { SetDefaultLocale(Existing(culture)); }
    void SetDefaultLocaleUI(const Glocale& locale) { m_DefaultLocaleUI = &Available(locale); }
    void SetDefaultLocaleUI(std::string_view localeName) { SetDefaultLocaleUI(Existing(localeName)); }
    void SetDefaultLocaleUI(const CultureInfo& culture) { SetDefaultLocaleUI(Existing(culture)); }

    // These take any locale, and tell nobody.
    void StoreCurrentLocale(const Glocale& locale) { m_CurrentLocale = &locale; }
    void StoreCurrentLocaleUI(const Glocale& locale) { m_CurrentLocaleUI = &locale; }
    void StoreDefaultLocale(const Glocale& locale) { m_DefaultLocale = &locale; }
    void StoreDefaultLocaleUI(const Glocale& locale) { m_DefaultLocaleUI = &locale; }

private:
    struct Registration {
        ILocaleHandler* handler;
        int priority;
        // Both empty for a handler that is no owner. The token says whether the owner may still be touched.
        const engine::Owner* owner;
        engine::CancellationToken ownerGone;

        bool HasEnded() const { return ownerGone.IsCancelled() || (owner && owner->HasEnded()); }
    };

    const Glocale& Available(const Glocale& locale) const;
    const Glocale& Existing(std::string_view name, std::string_view kindOfName = "locale name") const;
    const Glocale& Existing(const CultureInfo& culture) const { return Existing(culture.name, "culture info"); }
    void Change(const Glocale*& current, const Glocale& locale);
    void NotifyHandlers();

    // Highest priority first, and among equals the oldest.
    std::vector<Registration> m_LocaleHandlers;
    std::vector<const Glocale*> m_Locales;
    const Glocale* m_DefaultLocale = nullptr;
    const Glocale* m_DefaultLocaleUI = nullptr;
    const Glocale* m_CurrentLocale = nullptr;
    const Glocale* m_CurrentLocaleUI = nullptr;
};

}  // namespace framework
