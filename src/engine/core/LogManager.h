#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/container/TypeId.h"
#include "engine/core/Logger.h"

// Where the lines of a `Logger` go, and the clock that stamps them.
namespace engine {

class Appender {
public:
    virtual void Log(std::string_view message) const = 0;

protected:
    ~Appender() = default;
};

// One line on standard output.
class ConsoleAppender final : public Appender {
public:
    void Log(std::string_view message) const override;
};

// An ordinary entry of the engine's log, whatever the line's own level.
class EngineLogAppender final : public Appender {
public:
    void Log(std::string_view message) const override;
};

namespace LogManager {

inline constexpr bool EngineLogging = true;
inline constexpr EngineLogAppender EngineLog;
inline constexpr ConsoleAppender Console;

const Appender& GetAppender();

inline Logger getLogger(std::string name, Logger::Level level) {
    return Logger(std::move(name), level);
}

// Named after the class, without its namespace.
template <class Class>
Logger getLogger(Logger::Level level) {
    constexpr std::string_view name = TypeName<Class>();
    return getLogger(std::string(name.substr(name.rfind(':') + 1)), level);
}

}  // namespace LogManager

namespace TimeTicker {

struct Ticks {
    // Ten million ticks are a second.
    explicit Ticks(std::int64_t ticks) : millis(ticks / 10'000 % 1000), seconds(ticks / 10'000'000) {}

    std::int64_t millis;
    std::int64_t seconds;
};

// Counted from 1970 on the clock on the wall, not in universal time.
Ticks Now();

}  // namespace TimeTicker
}  // namespace engine
