#pragma once

#include <vector>

#include "engine/container/Lifecycle.h"
#include "engine/core/Event.h"
#include "engine/tasks/Task.h"
#include "framework/logging/ILogAppender.h"

namespace framework {

// Hands every message of the engine's log to its appenders, from the moment it is made until it is disposed.
// It can hold the first messages back until it is initialised, so that starting up doesn't wait for a disk.
class ApplicationLogger : public engine::Owner, public engine::IInitializable, public engine::IDisposable {
public:
    struct Settings {
        bool defer = false;
        // The held messages follow one frame after Initialize, so behind those of that frame.
        bool deferExtraFrame = true;
    };

    ApplicationLogger(Settings settings, std::vector<ILogAppender*> appenders);

    const std::vector<ILogAppender*>& LogAppenders() const { return m_Appenders; }

    void Initialize() override;
    void Dispose() override;

private:
    void OnLogMessageReceived(const engine::LogEntry& entry);
    engine::Task<> Replay();
    void WriteHeldMessages();

    Settings m_Settings;
    std::vector<ILogAppender*> m_Appenders;
    std::vector<engine::LogEntry> m_DeferBuffer;
    bool m_Defer;
};

}  // namespace framework
