#pragma once

#include <optional>
#include <string>

#include "framework/persistence/StoredRecord.h"

namespace gui {

// The settings that survive the night, as they stand in the app's store.
// A field that a file lacks keeps its default.
struct AppStatus : framework::StoredRecord<AppStatus> {
    std::optional<std::string> language;  // The name of a `Language`; none follows the device.
    std::string levelDesign = "Practice";
    bool showTutorials = true;
    float musicVol = 0.51f;
    float soundEffectVol = 0.51f;
    ENGINE_FIELDS(language, levelDesign, showTutorials, musicVol, soundEffectVol)
};

}  // namespace gui
