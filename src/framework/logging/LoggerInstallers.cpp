/*
 * Puts the loggers into a container, unless one can already be resolved from it. The file logger's
 * installer binds its appender first and then hands over to the application logger's installer,
 * which makes its logger on the spot.
 */
#include "framework/logging/LoggerInstallers.h"

#include "engine/container/Container.h"
#include "engine/core/Strings.h"
#include "engine/files/Folders.h"

namespace framework {

using namespace engine;

void ApplicationLoggerInstaller::InstallBindings(Container& container) const {
    if (const auto* outer = container.TryResolve<ApplicationLogger>()) {
        Log::Info("Using outer applicationLogger " + TypeName(typeid(*outer)));
        return;
    }
    container.Bind<ApplicationLogger>(settings);
    // Resolving makes the logger now, so its appenders have to be bound before this call.
    container.Resolve<ApplicationLogger>();
}

void ApplicationLoggerInitializer::InstallBindings(Container& container) const {
    container.Resolve<ApplicationLogger>().Initialize();
}

void FileLoggerInstaller::InstallBindings(Container& container) const {
    if (const auto* outer = container.TryResolve<FileLogger>()) {
        Log::Info("Using outer fileLogger " + TypeName(typeid(*outer)));
        return;
    }
    FileLogger::Settings complete = settings;
    if (complete.filePath.empty()) complete.filePath = Folders::PersistentData() / "data" / "debugger.log";
    // Bound as an ILogAppender before the next line, or the application logger would be made
    // without it.
    container.Bind<FileLogger>(complete).As<ILogAppender>();
    ApplicationLoggerInstaller{{.defer = true}}.InstallBindings(container);
}

void FileLoggerScriptableInstaller::InstallBindings(Container& container) const {
    // Settings found in the container replace this installer's own as a whole, not field by field.
    const auto* given = container.TryResolve<FileLogger::Settings>();
    FileLoggerInstaller{given ? *given : settings}.InstallBindings(container);
}

}  // namespace framework
