#include "backend/login/BackendSettings.h"

#include "framework/settings/SettingsAsset.h"

namespace backend {
namespace {

const framework::SettingsAsset<BackendSettings> backendSettings{"BackendSettings"};

}  // namespace

BackendSettings BackendSettings::Load() {
    BackendSettings settings = backendSettings.Load();
    // Every address is this and a path, which begins with the slash.
    while (settings.host.ends_with('/')) settings.host.pop_back();
    return settings;
}

}  // namespace backend
