/*
 * Switches its object on or off by the season found under seasonalityKey, after one request at the
 * start. Decide looks at hideDuring, then at showDuring, and last at isDefaultEnabled.
 */
#include "hub/screens/seasons/SeasonalVisibility.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {

using namespace engine;

SeasonalityManager& SeasonalVisibility::Manager() {
    return *TovariFamilyManager::Instance()->SeasonalityManager;
}

Task<> SeasonalVisibility::Decide() {
    const auto season = co_await Manager().FetchSeason<LaunchpadSeason>(seasonalityKey);
    const auto names = [](const std::vector<std::string>& keys) {
        return std::ranges::find(keys, LaunchpadSeason::kKey) != keys.end();
    };
    // A season that is empty counts as none.
    const bool isSeason = season && !season->IsEmpty();
    if (isSeason && names(hideDuring)) {
        Object().SetActive(false);
    } else {
        // showDuring only matters where isDefaultEnabled is false; otherwise the object is on
        // anyway.
        Object().SetActive((isSeason && names(showDuring)) || isDefaultEnabled);
    }
}

}  // namespace hub
