#pragma once

#include "framework/localization/Glocale.h"

namespace engine {
class Container;
}

namespace framework {

// Makes the language of the device the default of the container's LocaleSettings, before the locale manager is made.
// It tells Finnish, French and Norwegian from the rest, which get English: the settings must have an English locale.
struct DefaultLocaleAutoDetectorInstaller {
    // None if nothing fits.
    static const Glocale* GetStartupLocale(const LocaleSettings& localeSettings);

    void InstallBindings(engine::Container& container) const;
};

}  // namespace framework
