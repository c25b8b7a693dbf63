#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"

namespace hub {

// Chooses the language of a first start.
class IStartupLocaleSelector {
public:
    using Locales = std::vector<std::string>;

    virtual ~IStartupLocaleSelector() = default;
    // None leaves it to the next one.
    virtual std::optional<std::string> GetStartupLocale(const Locales& availableLocales) const = 0;
};

// Which languages the hub has, and which one shows. A locale is a code such as "fr" or "pt-BR". Left alone it shows
// the one that the first of its selectors chooses, else English.
class LocalizationSettings {
public:
    using Locales = IStartupLocaleSelector::Locales;

    // One for each table of the hub, and the device's language.
    LocalizationSettings();
    LocalizationSettings(Locales availableLocales, std::vector<std::shared_ptr<IStartupLocaleSelector>> selectors);

    const Locales& AvailableLocales() const { return m_AvailableLocales; }
    const std::vector<std::shared_ptr<IStartupLocaleSelector>>& StartupLocaleSelectors() const { return m_Selectors; }
    const std::string& SelectedLocale() const { return m_SelectedLocale; }

    // From now on it isn't offered. What is selected stays.
    void RemoveLocale(const std::string& locale);
    void SelectLocale(std::string locale);

    // With the new one.
    engine::Event<const std::string&> SelectedLocaleChanged;

private:
    Locales m_AvailableLocales;
    std::vector<std::shared_ptr<IStartupLocaleSelector>> m_Selectors;
    std::string m_SelectedLocale;
};

}  // namespace hub
