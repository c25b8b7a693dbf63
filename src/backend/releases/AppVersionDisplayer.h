/*
 * Shows the running app's version in a label. It is written at the start, so a later change of
 * `mode` does nothing.
 */
#pragma once

#include "engine/canvas/Label.h"
#include "framework/analytics/AppInfoUtility.h"

namespace backend {

// Writes the running version into a label.
class AppVersionDisplayer : public engine::Component {
public:
    enum class Mode { Version, FullVersion };

    // Has to be assigned before Start, which writes to it.
    engine::Ref<engine::Label> text;
    Mode mode = Mode::FullVersion;

protected:
    void Start() override {
        using namespace framework::AppInfoUtility;
        text->SetText(mode == Mode::FullVersion ? GetFullVersion() : GetVersion());
    }
};

}  // namespace backend
