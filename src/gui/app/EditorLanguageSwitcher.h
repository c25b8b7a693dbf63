#pragma once

#include "engine/scene/Component.h"
#include "gui/app/AppStatusManager.h"

namespace gui {

// Lets the L key step through the languages in a scene whose status manager nobody ticks.
// It is off until somebody enables it: in the game the manager hears the key by itself. No scene of today has one.
class EditorLanguageSwitcher : public engine::Component {
public:
    explicit EditorLanguageSwitcher(AppStatusManager& status) : appStatusManager(status) {}

private:
    void OnCreate() override { SetEnabled(false); }
    void OnGUI() override { appStatusManager.Tick(); }

    AppStatusManager& appStatusManager;
};

}  // namespace gui
