#include "framework/localization/LocalizationManager.h"

#include <fmt/core.h>

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "framework/localization/LocalizationModuleManager.h"

namespace framework {

using namespace engine;

LocalizationManager::LocalizationManager(LocalizationModuleManager& moduleManager, const LocaleSettings& localeSettings,
                                         std::vector<ILocalizationTypeManager*> typeManagers)
    : m_LocaleManagementPolicy(localeSettings.localeManagementPolicy), m_ModuleManager(moduleManager) {
    for (ILocalizationTypeManager* manager : typeManagers) RegisterLocalizationManager(*manager);
}

bool LocalizationManager::IsLocaleLoaded(const Glocale& locale) const {
    return std::ranges::count(m_LoadedLocales, &locale) > 0;
}

std::vector<ValueType> LocalizationManager::SupportedLocalizationTypes() const {
    std::vector<ValueType> types;
    for (const auto* manager : m_TypeManagers) types.push_back(manager->LocalizationType());
    return types;
}

ILocalizationTypeManager* LocalizationManager::GetLocalizationManager(ValueType type) const {
    ILocalizationTypeManager* manager = FindManager(type);
    if (!manager) Log::Info(fmt::format("{} localization is not supported", *type));
    return manager;
}

std::any LocalizationManager::GetObject(ValueType type, std::string_view key, const Glocale& locale) const {
    const auto* manager = GetLocalizationManager(type);
    return manager ? manager->GetObject(key, locale) : std::any();
}

std::any LocalizationManager::GetObject(std::string_view key, const Glocale& locale) const {
    const auto* manager = FirstWith(key, locale);
    std::any value = manager ? manager->GetObject(key, locale) : std::any();
    if (!value.has_value()) Log::Info(fmt::format("Key {} not found in locale {}", key, locale.cultureName));
    return value;
}

std::vector<std::string> LocalizationManager::GetKeys(const Glocale& locale) const {
    std::vector<std::string> keys;
    for (const auto* manager : m_TypeManagers) std::ranges::move(manager->GetKeys(locale), std::back_inserter(keys));
    return keys;
}

std::vector<std::string> LocalizationManager::GetKeys(const Glocale& locale, ValueType type) const {
    const auto* manager = GetLocalizationManager(type);
    return manager ? manager->GetKeys(locale) : std::vector<std::string>();
}

void LocalizationManager::RegisterLocalizationManager(ILocalizationTypeManager& manager) {
    if (const auto* first = FindManager(manager.LocalizationType())) {
        Log::Error(fmt::format("The localization type {} was already registered by manager {}",
                               *manager.LocalizationType(), TypeName(typeid(*first))));
        return;
    }
    m_TypeManagers.push_back(&manager);
    if (Initialized()) manager.OnLocaleSet(*m_Locale, *m_LocaleUI);
}

void LocalizationManager::OnLocaleSet(const Glocale& locale, const Glocale& localeUI) {
    m_Locale = &locale;
    m_LocaleUI = &localeUI;
    if (m_Started) Load();
}

void LocalizationManager::Initialize() {
    if (!std::exchange(m_Started, true)) Load();
}

void LocalizationManager::Load() {
    if (!Initialized()) return;
    const bool cascades = m_LocaleManagementPolicy != LocaleManagementPolicy::Manual;
    const std::vector<const Glocale*> needed = cascades ? m_LocaleUI->Chain() : std::vector{m_LocaleUI};
    if (m_LocaleManagementPolicy == LocaleManagementPolicy::AutoCascade) {
        for (const Glocale* loaded : std::vector(m_LoadedLocales)) {
            if (std::ranges::count(needed, loaded) == 0) UnloadLocalizations(*loaded);
        }
    }
    for (const Glocale* locale : needed) {
        if (!IsLocaleLoaded(*locale)) LoadLocalizations(*locale);
    }
    for (auto* manager : m_TypeManagers) manager->OnLocaleSet(*m_Locale, *m_LocaleUI);
}

void LocalizationManager::LoadLocalizations(const Glocale& locale) {
    // After a failure, what was added stays: some texts are better than none.
    HandOverBundles(locale, &ILocalizationTypeManager::Add);
    m_LoadedLocales.push_back(&locale);
}

void LocalizationManager::UnloadLocalizations(const Glocale& locale) {
    if (!IsLocaleLoaded(locale)) {
        Log::Error(fmt::format("Impossible to unload locale '{}' because it is not loaded", locale.cultureName));
        return;
    }
    HandOverBundles(locale, &ILocalizationTypeManager::Remove);
    std::erase(m_LoadedLocales, &locale);
}

ILocalizationTypeManager* LocalizationManager::FindManager(ValueType type) const {
    const auto found = std::ranges::find(m_TypeManagers, type, &ILocalizationTypeManager::LocalizationType);
    return found == m_TypeManagers.end() ? nullptr : *found;
}

const ILocalizationTypeManager* LocalizationManager::FirstWith(std::string_view key, const Glocale& locale) const {
    const auto found = std::ranges::find_if(m_TypeManagers, [&](auto* each) { return each->ContainsKey(key, locale); });
    return found == m_TypeManagers.end() ? nullptr : *found;
}

void LocalizationManager::HandOverBundles(const Glocale& locale, BundleChange change) {
    for (const BundlePtr& bundle : m_ModuleManager.LoadLocalizationModules(locale)) {
        if (ILocalizationTypeManager* manager = FindManager(bundle->LocalizationType())) {
            (manager->*change)(*bundle, locale);
        } else {
            Log::Error(
                fmt::format("The localization type '{}' is not supported, consider registering the "
                            "corresponding localization type manager",
                            *bundle->LocalizationType()));
        }
    }
}

}  // namespace framework
