#pragma once

#include "framework/core/StandaloneScriptableInstaller.h"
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

// Starts the logger that is bound already, so that what it holds back doesn't wait for the container's start.
struct ApplicationLoggerInitializer {
    void InstallBindings(engine::Container& container) const;
};

// Binds a log file and the logger that feeds it once the container has started.
struct FileLoggerInstaller {
    // Without a path, the file is "debugger.log" beside the saves.
    FileLogger::Settings settings;

    void InstallBindings(engine::Container& container) const;
};

// The same with settings of its own, which those that the container holds replace.
struct FileLoggerScriptableInstaller : StandaloneScriptableInstaller<FileLogger> {
    FileLoggerScriptableInstaller() = default;
    explicit FileLoggerScriptableInstaller(FileLogger::Settings fileLoggerSettings)
        : settings(std::move(fileLoggerSettings)) {}

    void InstallBindings(engine::Container& container) const override;

    FileLogger::Settings settings;
};

}  // namespace framework
