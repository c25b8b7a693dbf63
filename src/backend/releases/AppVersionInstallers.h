#pragma once

#include "backend/releases/AppReleaseService.h"
#include "engine/scene/Component.h"

namespace backend {

// Binds the IAppReleaseService. Settings that the container has already are used in place of these.
struct AppReleaseServiceInstaller {
    AppReleaseServiceSettings settings;

    void InstallBindings(engine::Container& container) const;
};

// Binds the AppVersionManager, and the running Version.
struct AppVersionInstaller {
    void InstallBindings(engine::Container& container) const;
};

struct AppReleaseServiceMonoInstaller final : engine::Component, AppReleaseServiceInstaller {};
struct AppVersionMonoInstaller final : engine::Component, AppVersionInstaller {};

}  // namespace backend
