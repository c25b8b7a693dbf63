#pragma once

#include <any>
#include <string>
#include <string_view>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "framework/localization/LocalizationTypeManager.h"

namespace framework {

class LocalizationModuleManager;

// Answers which value a key has in a language, and keeps those languages loaded that its policy asks for.
// It loads nothing before Initialize. A kind of value that has no manager costs a line in the log and gives nothing.
class LocalizationManager : public ILocaleHandler, public engine::IInitializable {
public:
    LocalizationManager(LocalizationModuleManager& moduleManager, const LocaleSettings& localeSettings,
                        std::vector<ILocalizationTypeManager*> typeManagers);

    // Whether it has been told a locale.
    bool Initialized() const { return m_Locale; }
    bool IsLocaleLoaded(const Glocale& locale) const;
    std::vector<ValueType> SupportedLocalizationTypes() const;
    ILocalizationTypeManager* GetLocalizationManager(ValueType type) const;
    template <class T>
    LocalizationTypeManager<T>* GetLocalizationManager() const {
        return dynamic_cast<LocalizationTypeManager<T>*>(GetLocalizationManager(ValueTypeOf<T>()));
    }

    // These three throw ArgumentError for a key that neither the locale nor its bases have.
    template <class T>
    T Get(std::string_view key) const {
        const auto* manager = GetLocalizationManager<T>();
        return manager ? manager->Get(key) : T{};
    }
    template <class T>
    T Get(std::string_view key, const Glocale& locale) const {
        const auto* manager = GetLocalizationManager<T>();
        return manager ? manager->Get(key, locale) : T{};
    }
    std::any GetObject(ValueType type, std::string_view key, const Glocale& locale) const;
    // Of whatever kind has the key first. An unknown key is logged, and gives nothing.
    std::any GetObject(std::string_view key, const Glocale& locale) const;
    bool ContainsKey(std::string_view key, const Glocale& locale) const { return FirstWith(key, locale); }
    std::vector<std::string> GetKeys(const Glocale& locale) const;
    std::vector<std::string> GetKeys(const Glocale& locale, ValueType type) const;
    template <class T>
    std::vector<std::string> GetKeys(const Glocale& locale) const {
        return GetKeys(locale, ValueTypeOf<T>());
    }

    // Bundles that were loaded before don't reach it. A second manager for one kind of value is refused.
    void RegisterLocalizationManager(ILocalizationTypeManager& manager);
    void OnLocaleSet(const Glocale& locale, const Glocale& localeUI) override;
    void Initialize() override;
    // Follows the policy, for the locale of the interface.
    void Load();
    void LoadLocalizations(const Glocale& locale);
    void UnloadLocalizations(const Glocale& locale);

    // A change counts from the next Load.
    LocaleManagementPolicy m_LocaleManagementPolicy;

private:
    using BundleChange = void (ILocalizationTypeManager::*)(const ILocalizationBundle&, const Glocale&);

    ILocalizationTypeManager* FindManager(ValueType type) const;
    const ILocalizationTypeManager* FirstWith(std::string_view key, const Glocale& locale) const;
    void HandOverBundles(const Glocale& locale, BundleChange change);

    LocalizationModuleManager& m_ModuleManager;
    std::vector<ILocalizationTypeManager*> m_TypeManagers;
    std::vector<const Glocale*> m_LoadedLocales;
    const Glocale* m_Locale = nullptr;
    const Glocale* m_LocaleUI = nullptr;
    bool m_Started = false;
};

}  // namespace framework
