/*
 * Reduces the system locale to one of four culture names, finds a locale of the settings that
 * matches, and makes it both defaults. The search goes from an exact name to a regional one, and
 * last to the English name of the language. The settings must be bound before InstallBindings
 * runs, because it changes the container's object in place.
 */
#include "framework/localization/DefaultLocaleAutoDetectorInstaller.h"

#include <algorithm>

#include "engine/app/Application.h"
#include "engine/container/Container.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/core/Unicode.h"

namespace framework {

using namespace engine;

namespace {

std::string CultureNameOf(const std::string& language) {
    // The codes for Bokmål, Nynorsk and Norwegian in general all lead to "nb", so a device set to
    // "nn-NO" finds the locale "nb-NO".
    if (language == "nb" || language == "nn" || language == "no") return "nb";
    return language == "fi" || language == "fr" ? language : "en";
}

}  // namespace

const Glocale* DefaultLocaleAutoDetectorInstaller::GetStartupLocale(const LocaleSettings& localeSettings) {
    // Where several locales fit, the earliest in the settings' order wins.
    const auto first = [&localeSettings](const auto& fits) -> const Glocale* {
        const auto found = std::ranges::find_if(localeSettings.locales, fits, &Glocale::cultureName);
        return found == localeSettings.locales.end() ? nullptr : *found;
    };
    const std::string language = Split(Application::SystemLocale(), '-').front();
    const std::string culture = CultureNameOf(language);
    Log::Info("current system language " + culture);
    Log::Info("Auto detected current culture " + culture);

    const Glocale* locale = first([&](const std::string& name) { return name == culture; });
    // The hyphen keeps "fi" from matching a name such as "fil-PH", while "fi-FI" still fits.
    if (!locale) locale = first([&](const std::string& name) { return name.starts_with(culture + "-"); });
    if (locale || language.empty()) return locale;
    Log::Info("Failed to retrieve locale for culture: " + culture + ", try with Language");
    // This compares with the device's own language, not with the culture it was mapped to: "de"
    // looks for a locale named "German".
    return first([&](const std::string& name) { return name == Unicode::EnglishName(language); });
}

void DefaultLocaleAutoDetectorInstaller::InstallBindings(Container& container) const {
    auto& settings = container.Resolve<LocaleSettings>();
    settings.defaultLocale = settings.defaultLocaleUI = GetStartupLocale(settings);
}

}  // namespace framework
