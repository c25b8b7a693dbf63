#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/tasks/Task.h"
#include "hub/screens/seasons/SeasonalityManager.h"

namespace hub {

// Shows or hides its object during a season, once, when it starts. Without a season it follows `isDefaultEnabled`.
// Both lists hold keys of the remote configuration, not the names of seasons. For products that dress single objects;
// ours dresses only the launchpad, with a `SeasonLayer`.
class SeasonalVisibility : public engine::Component {
public:
    static SeasonalityManager& Manager();

    std::string seasonalityKey = LaunchpadSeason::kKey;
    // This one wins.
    std::vector<std::string> hideDuring;
    std::vector<std::string> showDuring;
    bool isDefaultEnabled = true;

private:
    void Start() override { Decide(); }
    engine::Task<> Decide();
};

}  // namespace hub
