#include "hub/core/AppItem.h"

namespace hub {

using namespace engine;

const std::string& AppItem::CurrentPlatformUri(RuntimePlatform platform) const {
    return platform == RuntimePlatform::Android ? androidPackageName : iOSBundleId;
}

std::string AppItem::DeepLink(RuntimePlatform platform) const {
    return deepLink.empty() ? CurrentPlatformUri(platform) + "://" : deepLink;
}

std::string AppItem::AppInstalledComparisonString(RuntimePlatform platform) const {
    if (platform == RuntimePlatform::Android) return androidPackageName;
    const std::string link = DeepLink(platform);
    return link.substr(0, link.find("://"));
}

}  // namespace hub
