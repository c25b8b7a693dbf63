#pragma once

#include <vector>

#include "hub/screens/launchpad/LaunchpadAppItem.h"

namespace hub {

// The family's apps, in the order in which they are offered. Ours is the only real one: a deployment names the others.
struct FamilyCatalogue {
    // A fresh copy each time.
    static FamilyCatalogue Load();

    // The app that is running.
    const LaunchpadAppItem& Own() const;
    bool HasLearningPath() const { return !kidsAppItem.CurrentPlatformUri().empty() || !kidsAppItem.deepLink.empty(); }

    // Ours among them, and each id only once.
    std::vector<LaunchpadAppItem> appItems;
    // The app whose learning path the settings advertise. Without one they say nothing of it.
    AppItem kidsAppItem;
    // The stores in which a missing app is found. Without one, its button leads nowhere: no store has the samples.
    std::string appStoreHost;
    std::string googlePlayHost;
    ENGINE_FIELDS(appItems, kidsAppItem, appStoreHost, googlePlayHost)
};

}  // namespace hub
