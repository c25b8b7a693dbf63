#pragma once

#include "hub/core/LocalizationSettings.h"

namespace hub {

// Follows the language of the device.
class TovariFamilySystemLocaleSelector : public IStartupLocaleSelector {
public:
    // `deviceLanguage` is a tag such as "nb-NO". Without one it is that of the device.
    explicit TovariFamilySystemLocaleSelector(std::optional<std::string> deviceLanguage = {});

    // The hub's code for the device's language: "en" for all that the hub has no texts for.
    std::string GetCurrentCulture() const;
    std::optional<std::string> GetDeviceLocale(const Locales& availableLocales) const;
    std::optional<std::string> GetStartupLocale(const Locales& availableLocales) const override {
        return GetDeviceLocale(availableLocales);
    }

private:
    std::string m_DeviceLanguage;
};

}  // namespace hub
