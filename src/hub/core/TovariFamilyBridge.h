#pragma once

#include "framework/core/StandaloneScriptableInstaller.h"
#include "framework/logging/FileLogger.h"

namespace hub {

// Lends the hub's log to the game's container. Without a hub, or without a log, it binds nothing.
struct TovariFamilyBridge : framework::StandaloneScriptableInstaller<framework::FileLogger> {
    void InstallBindings(engine::Container& container) const override;
    // A product may do without the log.
    void Install(engine::Container& container) const override { InstallBindings(container); }
};

}  // namespace hub
