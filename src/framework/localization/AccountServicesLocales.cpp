/*
 * Builds four locales that live until the program ends and packs them into settings and an
 * installer. Each locale points to its own text module, and all but English point to English as
 * their base. The settings hold plain pointers to these objects, so they can be copied freely
 * without making new locales.
 */
#include "framework/localization/AccountServicesLocales.h"

#include <fmt/core.h>

#include "framework/localization/LocalizationModule.h"
#include "framework/localization/LocalizationPlugins.h"

namespace framework {
namespace {

// A locale together with the module that it points to.
struct Language {
    // For "fr-FR" the module reads "/Resources/AccountServices/fr-FR.txt", and all three flags are
    // "Languages/Flag/Flag_fr-FR".
    Language(const std::string& culture, const std::string& name, const Language* base)
        : module{culture,
                 {{LocalizationBundleMode::External, fmt::format("/Resources/AccountServices/{}.txt", culture),
                   "String"}}},
          locale{.assetName = culture,
                 .displayName = name,
                 .cultureName = culture,
                 .baseLocale = base ? &base->locale : nullptr,
                 .localizationModules = {&module}} {
        // One drawing serves for every size.
        locale.flagSmall = locale.flagMedium = locale.flagBig = fmt::format("Languages/Flag/Flag_{}", culture);
    }

    // The locale keeps the address of this member, so a copied or moved Language would still point
    // to the module of the old one.
    LocalizationModule module;
    Glocale locale;
};

}  // namespace

LocaleSettings AccountServicesLocaleSettings() {
    // English comes first because the others take the address of its locale. Being static, the
    // four are built on the first call, and later calls return the same pointers.
    static const Language english("en-US", "English", nullptr);
    static const Language french("fr-FR", "Français", &english);
    static const Language norwegian("nb-NO", "Norsk", &english);
    static const Language finnish("fi-FI", "Suomi", &english);
    return {.defaultLocale = &english.locale,
            .defaultLocaleUI = &english.locale,
            .localeManagementPolicy = LocaleManagementPolicy::AutoCascade,
            .locales = {&english.locale, &french.locale, &norwegian.locale, &finnish.locale}};
}

GlocalizationScriptableInstaller AccountServicesGlocalization() {
    return {AccountServicesLocaleSettings(), {std::make_shared<LocalizationTextPluginScriptableInstaller>()}};
}

}  // namespace framework
