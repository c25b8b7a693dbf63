#include "framework/localization/LocalizationModuleManager.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Strings.h"

namespace framework {

using namespace engine;

namespace {

std::string Describe(const ILocalizationModuleProvider& provider) {
    return "The given module provider " + TypeName(typeid(provider));
}

std::string Describe(const ILocalizationBundleParser& parser) {
    return "The parser '" + TypeName(typeid(parser)) + "'";
}

const Glocale& Told(const Glocale* locale) {
    if (!locale) throw InvalidOperationError("No locale has been set yet");
    return *locale;
}

BundlePtr LoadStandard(const LocalizationBundleEntry& entry) {
    const std::string path = entry.LocalizationBundleResourcePath();
    if (BundlePtr bundle = LocalizationBundleAsset::Load(path)) return bundle;
    throw InvalidOperationError("The bundle with path " + path + " was not found");
}

}  // namespace

LocalizationModuleManager::LocalizationModuleManager(std::vector<ILocalizationModuleProvider*> moduleProviders,
                                                     std::vector<ILocalizationBundleParser*> bundleParsers) {
    for (const auto* provider : moduleProviders) RegisterModuleProvider(*provider);
    for (const auto* parser : bundleParsers) RegisterBundleParser(*parser);
}

std::vector<const LocalizationModule*> LocalizationModuleManager::ObtainLocalizationModules(
    const Glocale& locale) const {
    std::vector<const LocalizationModule*> modules = locale.localizationModules;
    for (const auto* provider : m_ModuleProviders) {
        std::ranges::copy(provider->GetLocalizationModules(locale), std::back_inserter(modules));
    }
    return modules;
}

std::vector<BundlePtr> LocalizationModuleManager::LoadLocalizationModules(const Glocale& locale) {
    std::vector<BundlePtr> bundles;
    for (const LocalizationModule* module : ObtainLocalizationModules(locale)) {
        for (const LocalizationBundleEntry& entry : module->localizationBundleEntries) {
            const bool isExternal = entry.localizationBundleMode == LocalizationBundleMode::External;
            BundlePtr& bundle = m_Bundles[&entry];
            if (!bundle) bundle = isExternal ? ParseExternal(*module, entry) : LoadStandard(entry);
            bundles.push_back(bundle);
        }
    }
    return bundles;
}

void LocalizationModuleManager::UnloadLocalizationModules(const Glocale& locale) {
    for (const LocalizationModule* module : ObtainLocalizationModules(locale)) {
        for (const LocalizationBundleEntry& entry : module->localizationBundleEntries) m_Bundles.erase(&entry);
    }
}

std::vector<const LocalizationModule*> LocalizationModuleManager::ObtainLocalizationModules() const {
    return ObtainLocalizationModules(Told(m_LocaleUI));
}

std::vector<BundlePtr> LocalizationModuleManager::LoadLocalizationModules() {
    return LoadLocalizationModules(Told(m_LocaleUI));
}

void LocalizationModuleManager::UnloadLocalizationModules() {
    UnloadLocalizationModules(Told(m_Locale));
}

void LocalizationModuleManager::RegisterModuleProvider(const ILocalizationModuleProvider& provider) {
    if (std::ranges::count(m_ModuleProviders, &provider) > 0) {
        throw ArgumentError(Describe(provider) + " has already been registered");
    }
    m_ModuleProviders.push_back(&provider);
}

void LocalizationModuleManager::UnregisterModuleProvider(const ILocalizationModuleProvider& provider) {
    if (std::erase(m_ModuleProviders, &provider) == 0) {
        throw ArgumentError(Describe(provider) + " has not yet been registered");
    }
}

void LocalizationModuleManager::RegisterBundleParser(const ILocalizationBundleParser& parser) {
    if (std::ranges::count(m_BundleParsers, &parser) > 0) {
        throw ArgumentError(Describe(parser) + " was already registered into the localization system");
    }
    m_BundleParsers.push_back(&parser);
}

void LocalizationModuleManager::UnregisterBundleParser(const ILocalizationBundleParser& parser) {
    if (std::erase(m_BundleParsers, &parser) == 0) {
        throw ArgumentError(Describe(parser) + " has not yet been registered into the localization system");
    }
}

void LocalizationModuleManager::OnLocaleSet(const Glocale& locale, const Glocale& localeUI) {
    m_Locale = &locale;
    m_LocaleUI = &localeUI;
}

BundlePtr LocalizationModuleManager::ParseExternal(const LocalizationModule& module,
                                                   const LocalizationBundleEntry& entry) const {
    const std::string path = entry.LocalizationBundleResourcePath();
    if (path.empty()) {
        throw InvalidOperationError("The path for bundle in module " + module.assetName + " is null or empty");
    }
    for (const auto* parser : m_BundleParsers) {
        if (parser->ExternalBundleExtension() == entry.Extension().substr(1) &&
            *parser->LocalizationType() == entry.localizationTypeName) {
            return parser->Parse(path);
        }
    }
    throw InvalidOperationError("No compatible parser for external localization bundle: '" +
                                entry.localizationBundlePath + "'");
}

}  // namespace framework
