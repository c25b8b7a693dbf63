#include "hub/core/TovariFamilyBridge.h"

#include "engine/core/Log.h"
#include "framework/logging/ApplicationLogger.h"
#include "hub/core/TovariFamilyManager.h"

namespace hub {

using namespace engine;

void TovariFamilyBridge::InstallBindings(Container& container) const {
    const TovariFamilyManager* const manager = TovariFamilyManager::Instance();
    if (!manager || !manager->Logger) return;
    Log::Info("Binding: " + TypeName(typeid(*manager->Logger)));
    container.BindBorrowed(*manager->Logger);
    for (framework::ILogAppender* const appender : manager->Logger->LogAppenders()) {
        auto* const file = dynamic_cast<framework::FileLogger*>(appender);
        if (!file) continue;
        Log::Info("Binding: " + TypeName(typeid(*file)));
        container.BindBorrowed(*file);
        return;
    }
}

}  // namespace hub
