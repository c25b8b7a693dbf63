#pragma once

#include <string>
#include <vector>

#include "framework/localization/CultureInfo.h"

namespace engine {
class Texture;
}

namespace framework {

struct LocalizationModule;

// One language of a product: its names, its flags and its content. Declare it once, as a constant: two locales are
// the same only if they are the same object, and everybody keeps a plain pointer to it.
struct Glocale {
    // For the log.
    std::string assetName{};
    // In its own language.
    std::string displayName{};
    std::string cultureName{};
    // Answers for the keys that this one lacks. The chain must not loop.
    const Glocale* baseLocale = nullptr;
    // Resource paths; empty for none.
    std::string flagSmall{};
    std::string flagMedium{};
    std::string flagBig{};
    std::vector<const LocalizationModule*> localizationModules{};

    const std::string& DisplayName() const { return displayName.empty() ? cultureName : displayName; }
    CultureInfo GetCultureInfo() const { return {cultureName}; }
    const engine::Texture* FlagSmall() const;
    const engine::Texture* FlagMedium() const;
    const engine::Texture* FlagBig() const;
    // This locale, its base, that one's base, and so on.
    std::vector<const Glocale*> Chain() const;
};

// A locale that comes in a package of its own.
struct RemoteLocale {
    const Glocale* locale = nullptr;
    std::string assetBundleName{};

    std::string Name() const { return locale ? locale->cultureName : "none"; }
};

// What is loaded when the UI locale changes.
enum class LocaleManagementPolicy {
    Manual,         // That locale alone; nothing is unloaded.
    ManualCascade,  // Its whole chain; nothing is unloaded.
    AutoCascade,    // Its whole chain, and all others are unloaded.
};

// The languages that a product offers. Both defaults are required, but need not be among `locales`.
struct LocaleSettings {
    const Glocale* defaultLocale = nullptr;
    const Glocale* defaultLocaleUI = nullptr;
    LocaleManagementPolicy localeManagementPolicy = LocaleManagementPolicy::Manual;
    // In the order of the menu.
    std::vector<const Glocale*> locales{};
    std::vector<RemoteLocale> remoteLocales{};

    std::vector<const Glocale*> DownloadableLocales() const;
};

}  // namespace framework
