#pragma once

#include <optional>
#include <string>

namespace gui {

// The settings that survive the night, as they stand in the app's store.
struct AppStatus {
    std::optional<std::string> language;  // The name of a `Language`; none follows the device.
    std::string levelDesign = "Practice";
    bool showTutorials = true;
    float musicVol = 0.51f;
    float soundEffectVol = 0.51f;
};

}  // namespace gui
