#include "framework/logging/ApplicationLogger.h"

#include <utility>

#include "engine/tasks/Waits.h"

namespace framework {

using namespace engine;

ApplicationLogger::ApplicationLogger(Settings settings, std::vector<ILogAppender*> appenders)
    : m_Settings(settings), m_Appenders(std::move(appenders)), m_Defer(settings.defer) {
    Log::Received().Add(*this, [this](const LogEntry& entry) { OnLogMessageReceived(entry); });
}

void ApplicationLogger::Initialize() {
    if (std::exchange(m_Defer, false)) Replay();
}

void ApplicationLogger::Dispose() {
    End();
    // A start that failed is when the held messages are needed most.
    m_Defer = false;
    WriteHeldMessages();
}

void ApplicationLogger::OnLogMessageReceived(const LogEntry& entry) {
    if (m_Defer) {
        m_DeferBuffer.push_back(entry);
        return;
    }
    for (ILogAppender* appender : m_Appenders) appender->Log(entry);
}

Task<> ApplicationLogger::Replay() {
    if (m_Settings.deferExtraFrame) co_await NextFrame();
    WriteHeldMessages();
}

void ApplicationLogger::WriteHeldMessages() {
    for (const LogEntry& entry : std::exchange(m_DeferBuffer, {})) OnLogMessageReceived(entry);
}

}  // namespace framework
