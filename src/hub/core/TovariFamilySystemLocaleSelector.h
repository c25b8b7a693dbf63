#pragma once

#include "hub/core/LocalizationSettings.h"

namespace hub {

// Follows the language of the device.
class TovariFamilySystemLocaleSelector : public IStartupLocaleSelector {
public:
    // What the family's servers call the device's language: "en" for all that they don't know.
    static std::string GetCurrentCulture();

    // The same as the next. None when the device names no language that is available.
    std::optional<std::string> GetStartupLocale(const Locales& availableLocales) const override {
        return GetDeviceLocale(availableLocales);
    }
    std::optional<std::string> GetDeviceLocale(const Locales& availableLocales) const;
};

}  // namespace hub
