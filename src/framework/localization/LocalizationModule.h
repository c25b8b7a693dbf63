#pragma once

#include <string>
#include <vector>

#include "framework/localization/ValueType.h"

namespace framework {

struct Glocale;

enum class LocalizationBundleMode {
    Standard,  // A LocalizationBundleAsset.
    External,  // A file, for the parser that knows its extension.
};

// Says where one bundle is found.
struct LocalizationBundleEntry {
    LocalizationBundleMode localizationBundleMode = LocalizationBundleMode::Standard;
    // "/Resources/" stands for the folder assets/, and whatever comes before it is passed over.
    std::string localizationBundlePath{};
    // "String" for texts.
    std::string localizationTypeName{};

    // None for a name that no plug-in has.
    ValueType LocalizationType() const;
    // With its dot; empty if there is none.
    std::string Extension() const;
    // "Texts/Menu" for "Game/Resources/Texts/Menu.txt". Empty for a path without "/Resources/" or extension.
    std::string LocalizationBundleResourcePath() const;
};

// Bundles of any kinds that are loaded together. Like a locale it is a constant, and several locales may share it.
struct LocalizationModule {
    std::string assetName{};
    std::vector<LocalizationBundleEntry> localizationBundleEntries{};
};

// Gives a locale modules beside its own.
class ILocalizationModuleProvider {
public:
    virtual ~ILocalizationModuleProvider() = default;
    virtual std::vector<const LocalizationModule*> GetLocalizationModules(const Glocale& locale) const = 0;
};

}  // namespace framework
