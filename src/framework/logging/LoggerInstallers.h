#pragma once

#include "framework/logging/ApplicationLogger.h"
#include "framework/logging/FileLogger.h"

namespace engine {
class Container;
}

// Each of these binds nothing when an outer container already has such a logger.
namespace framework {

// Binds the logger that feeds every ILogAppender bound so far. It listens from this call on.
struct ApplicationLoggerInstaller {
    ApplicationLogger::Settings settings;

    void InstallBindings(engine::Container& container) const;
};

// Binds a log file and the logger that feeds it once the container has started.
struct FileLoggerInstaller {
    // Without a path, the file is "debugger.log" beside the saves.
    FileLogger::Settings settings;

    void InstallBindings(engine::Container& container) const;
};

}  // namespace framework
