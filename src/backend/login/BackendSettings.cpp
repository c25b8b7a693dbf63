#include "backend/login/BackendSettings.h"

#include "framework/settings/SettingsAsset.h"

namespace backend {
namespace {

const framework::SettingsAsset<BackendSettings> backendSettings{"BackendSettings"};

}  // namespace

BackendSettings BackendSettings::Load() {
    return backendSettings.Load();
}

}  // namespace backend
