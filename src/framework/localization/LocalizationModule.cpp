#include "framework/localization/LocalizationModule.h"

#include "engine/core/Strings.h"
#include "framework/localization/GlocalizationUtils.h"

namespace framework {

ValueType LocalizationBundleEntry::LocalizationType() const {
    return GlocalizationUtils::GetLocalizationType(localizationTypeName);
}

std::string LocalizationBundleEntry::Extension() const {
    const std::size_t last = localizationBundlePath.find_last_of("./");
    return last != std::string::npos && localizationBundlePath[last] == '.' ? localizationBundlePath.substr(last) : "";
}

std::string LocalizationBundleEntry::LocalizationBundleResourcePath() const {
    constexpr std::string_view kResources = "/Resources/";
    const std::size_t folder = localizationBundlePath.find(kResources);
    if (folder == std::string::npos || Extension().empty()) return {};
    return engine::ReplaceAll(localizationBundlePath.substr(folder + kResources.size()), Extension(), "");
}

}  // namespace framework
