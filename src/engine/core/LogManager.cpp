/*
 * Supplies the two destinations for a Logger's lines, the choice between them, and the local time
 * that stamps them.
 */
#include "engine/core/LogManager.h"

#include <fmt/core.h>

#include <chrono>
#include <ctime>

#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace engine {

void ConsoleAppender::Log(std::string_view message) const {
    fmt::print("{}\n", message);
}

void EngineLogAppender::Log(std::string_view message) const {
    // The default place is taken here, so these entries bear this line as origin, not the Logger's
    // caller.
    engine::Log::Info(message);
}

const Appender& LogManager::GetAppender() {
    if (EngineLogging) return EngineLog;
    return Console;
}

TimeTicker::Ticks TimeTicker::Now() {
    using namespace std::chrono;
    using Tick = duration<std::int64_t, std::ratio<1, 10'000'000>>;
    const auto now = Time::UtcNow();
    const std::time_t wholeSeconds = system_clock::to_time_t(now);
    std::tm local{};
    // Fills tm_gmtoff, the seconds east of universal time: 7200 at two hours ahead.
    localtime_r(&wholeSeconds, &local);
    return Ticks(duration_cast<Tick>(now.time_since_epoch() + seconds{local.tm_gmtoff}).count());
}

}  // namespace engine
