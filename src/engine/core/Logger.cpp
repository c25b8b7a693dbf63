#include "engine/core/Logger.h"

#include <array>
#include <chrono>
#include <ctime>

#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace engine {
namespace {

// Counted from 1970 on the clock on the wall, not in universal time.
long long LocalMilliseconds() {
    using namespace std::chrono;
    const auto now = Time::UtcNow();
    const std::time_t wholeSeconds = system_clock::to_time_t(now);
    std::tm local{};
    localtime_r(&wholeSeconds, &local);
    return duration_cast<milliseconds>(now.time_since_epoch() + seconds{local.tm_gmtoff}).count();
}

}  // namespace

void Logger::Write(Level level, std::string_view message) const {
    constexpr std::array kLevelWords{"DEBUG", "INFO", "WARN", "ERROR"};
    const long long millis = LocalMilliseconds();
    engine::Log::Info(fmt::format("{}.{}\t{}:\t{}: {}", millis / 1000, millis % 1000,
                                  kLevelWords.at(static_cast<std::size_t>(level)), m_Name, message));
}

}  // namespace engine
