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
    // None leaves it to the next selector.
    virtual std::optional<std::string> GetStartupLocale(const Locales& availableLocales) const = 0;
};

// Which languages the hub has, and which one shows. A locale is a code such as "fr" or "pt-BR". Left alone it shows
// the one that the first of its selectors chooses, else English.
class LocalizationSettings {
public:
    using Locales = IStartupLocaleSelector::Locales;
    using Selectors = std::vector<std::shared_ptr<IStartupLocaleSelector>>;

    // Every language of that table, sorted by code, and the device's one for a start.
    explicit LocalizationSettings(const std::string& tableReference);
    LocalizationSettings(Locales availableLocales, Selectors startupLocaleSelectors);

    const Locales& AvailableLocales() const { return m_AvailableLocales; }
    const Selectors& StartupLocaleSelectors() const { return m_StartupLocaleSelectors; }
    const std::string& SelectedLocale() const { return m_SelectedLocale; }

    // From now on it isn't offered. What is selected stays.
    void RemoveLocale(const std::string& locale);
    void SelectLocale(std::string locale);

    // With the new one.
    engine::Event<const std::string&> SelectedLocaleChanged;

private:
    Locales m_AvailableLocales;
    Selectors m_StartupLocaleSelectors;
    std::string m_SelectedLocale;
};

}  // namespace hub
