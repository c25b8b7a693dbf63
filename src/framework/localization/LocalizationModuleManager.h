#pragma once

#include <map>
#include <vector>

#include "framework/localization/ILocaleHandler.h"
#include "framework/localization/LocalizationBundle.h"
#include "framework/localization/LocalizationModule.h"

namespace framework {

// Turns a locale into its bundles: those of its own modules, then those that the providers add.
// Each is read once and remembered. One that can't be found ends the loading with an InvalidOperationError.
class LocalizationModuleManager : public ILocaleHandler {
public:
    LocalizationModuleManager(std::vector<ILocalizationModuleProvider*> moduleProviders,
                              std::vector<ILocalizationBundleParser*> bundleParsers);

    std::vector<const LocalizationModule*> ObtainLocalizationModules(const Glocale& locale) const;
    std::vector<BundlePtr> LoadLocalizationModules(const Glocale& locale);
    void UnloadLocalizationModules(const Glocale& locale);
    // The same for the locales that it was last told.
    std::vector<const LocalizationModule*> ObtainLocalizationModules() const;
    std::vector<BundlePtr> LoadLocalizationModules();
    void UnloadLocalizationModules();

    void RegisterModuleProvider(const ILocalizationModuleProvider& provider);
    void UnregisterModuleProvider(const ILocalizationModuleProvider& provider);
    void RegisterBundleParser(const ILocalizationBundleParser& parser);
    void UnregisterBundleParser(const ILocalizationBundleParser& parser);
    void OnLocaleSet(const Glocale& locale, const Glocale& localeUI) override;

private:
    BundlePtr ParseExternal(const LocalizationModule& module, const LocalizationBundleEntry& entry) const;

    const Glocale* m_Locale = nullptr;
    const Glocale* m_LocaleUI = nullptr;
    std::map<const LocalizationBundleEntry*, BundlePtr> m_Bundles;
    std::vector<const ILocalizationBundleParser*> m_BundleParsers;
    std::vector<const ILocalizationModuleProvider*> m_ModuleProviders;
};

}  // namespace framework
