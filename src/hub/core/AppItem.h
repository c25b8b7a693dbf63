#pragma once

#include <string>

#include "engine/core/Record.h"
#include "engine/os/Platform.h"

namespace hub {

// One app of the family, as the catalogues list it.
struct AppItem {
    const std::string& CurrentPlatformUri(engine::RuntimePlatform platform = engine::kRunningPlatform) const;
    // The link that opens the app: its own, or one made of its id.
    std::string DeepLink(engine::RuntimePlatform platform = engine::kRunningPlatform) const;
    // By which an installed app is found: on Android its package, elsewhere the scheme of its link.
    std::string AppInstalledComparisonString(engine::RuntimePlatform platform = engine::kRunningPlatform) const;

    std::string iOSBundleId;
    std::string androidPackageName;
    // In the store.
    std::string iOSAppId;
    // Goes behind the link when the app is opened.
    std::string path;
    std::string deepLink;
    ENGINE_FIELDS(iOSBundleId, androidPackageName, iOSAppId, path, deepLink)
};

}  // namespace hub
