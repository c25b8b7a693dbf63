#include "hub/core/LocalizationSettings.h"

#include "engine/core/Resources.h"
#include "hub/core/TovariFamilySystemLocaleSelector.h"

namespace hub {
namespace {

using namespace engine;

constexpr char kDefaultLocale[] = "en";

std::string FirstChoice(const LocalizationSettings& settings) {
    for (const auto& selector : settings.StartupLocaleSelectors()) {
        if (const auto locale = selector->GetStartupLocale(settings.AvailableLocales())) return *locale;
    }
    return kDefaultLocale;
}

}  // namespace

LocalizationSettings::LocalizationSettings(const std::string& tableReference)
    : LocalizationSettings(Locales(), {std::make_shared<TovariFamilySystemLocaleSelector>()}) {
    for (const std::filesystem::path path : Resources::List(tableReference)) {
        m_AvailableLocales.push_back(path.stem().string());
    }
    m_SelectedLocale = FirstChoice(*this);
}

LocalizationSettings::LocalizationSettings(Locales availableLocales, Selectors startupLocaleSelectors)
    : m_AvailableLocales(std::move(availableLocales)),
      m_StartupLocaleSelectors(std::move(startupLocaleSelectors)),
      m_SelectedLocale(FirstChoice(*this)) {}

void LocalizationSettings::RemoveLocale(const std::string& locale) {
    std::erase(m_AvailableLocales, locale);
}

void LocalizationSettings::SelectLocale(std::string locale) {
    if (locale == m_SelectedLocale) return;
    m_SelectedLocale = std::move(locale);
    SelectedLocaleChanged(m_SelectedLocale);
}

}  // namespace hub
