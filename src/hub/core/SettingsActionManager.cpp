#include "hub/core/SettingsActionManager.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/files/Preferences.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/core/BuildEnv.h"
#include "hub/core/LocalizationProvider.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/core/TovariFamilySystemLocaleSelector.h"

namespace hub {

using namespace engine;

std::optional<std::string> SettingsActionManager::GetDeviceLocale() const {
    const LocalizationSettings& languages = m_Manager.LocalizationProvider->Settings();
    return TovariFamilySystemLocaleSelector().GetDeviceLocale(languages.AvailableLocales());
}

void SettingsActionManager::Initialize(const ProjectLocaleFilter* filter) {
    if (m_Initialized) return Log::Error("SettingsActionManager has already been initialized once");
    LocalizationSettings& languages = m_Manager.LocalizationProvider->Settings();
    // A copy, since it is the list itself that shrinks.
    for (const std::string& locale : LocalizationSettings::Locales(languages.AvailableLocales())) {
        if (filter && !filter->IsSupportedLocale(locale)) languages.RemoveLocale(locale);
    }
    // A language that is offered no more leaves the choice to the device, and may come back in another build.
    const std::string saved = Preferences::GetString(savedLocaleKey);
    const bool isOffered = std::ranges::count(languages.AvailableLocales(), saved) > 0;
    if (isOffered) languages.SelectLocale(saved);
    m_LocaleState.Set({.usingDefault = !isOffered, .locale = languages.SelectedLocale()});
    m_Initialized = true;
}

void SettingsActionManager::ChangeLocale(bool usingDefault, std::string locale) {
    usingDefault ? Preferences::DeleteKey(savedLocaleKey) : Preferences::SetString(savedLocaleKey, locale);
    m_Manager.LocalizationProvider->Settings().SelectLocale(locale);
    m_LocaleState.Set({.usingDefault = usingDefault, .locale = std::move(locale)});
}

Task<SettingsActionManager::ResetOutcome> SettingsActionManager::InvokeResetGameProgress(
    profiles::ProfilePtr profileForAction) {
    if (m_Manager.Analytics) {
        m_Manager.Analytics->LogEvent("Click Reset Progression",
                                      {{"app", framework::BuildEnv::GetBuildProductId().value_or("")}});
    }
    if (!m_OnResetGameProgress) {
        return CompletedTask(
            ResetOutcome::Error(AsExceptionPtr(InvalidOperationError("ResetGameProgress action not set"))));
    }
    return m_OnResetGameProgress(std::move(profileForAction));
}

}  // namespace hub
