#pragma once

#include <optional>
#include <string>

#include "framework/persistence/StoredObject.h"

namespace gui {

// The settings that survive the night, as they stand in the app's store.
// A field that a file lacks keeps its default.
struct AppStatus : framework::StoredObject {
    static AppStatus FromJson(const engine::Json& data);
    engine::Json ToJson() const override;

    std::optional<std::string> language;  // The name of a `Language`; none follows the device.
    std::string levelDesign = "Practice";
    bool showTutorials = true;
    float musicVol = 0.51f;
    float soundEffectVol = 0.51f;
};

}  // namespace gui
