/*
 * Picks the default appender and builds each finished line, such as "12.345", "WARN:" and
 * "CardDecoder: text" with tabs between.
 */
#include "engine/core/Logger.h"

#include <array>

#include "engine/core/LogManager.h"

namespace engine {

Logger::Logger(std::string name, Level level) : Logger(std::move(name), LogManager::GetAppender(), level) {}

void Logger::Write(Level level, std::string_view message) const {
    // Indexed by Level, so the order must match. None has no word.
    constexpr std::array kLevelWords{"DEBUG", "INFO", "WARN", "ERROR"};
    const TimeTicker::Ticks now = TimeTicker::Now();
    m_Appender->Log(fmt::format("{}.{}\t{}:\t{}: {}", now.seconds, now.millis,
                                kLevelWords.at(static_cast<std::size_t>(level)), m_Name, message));
}

}  // namespace engine
