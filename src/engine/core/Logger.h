#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/core/CompositeFormat.h"

namespace engine {

class Appender;

// Writes a class's diagnostics to the engine's log, with the time, the level and the class's name.
// Messages take "{0}", "{1}" …, and those below the minimum level cost nothing.
// Safe to keep as a static: `const Logger logger{"CardDecoder"};` writes errors only.
class Logger {
public:
    enum class Level { Debug, Info, Warning, Error, None };

    explicit Logger(std::string name, Level level = Level::Error);
    // The appender must outlive the logger.
    Logger(std::string name, const Appender& appender, Level level)
        : m_Appender(&appender), m_Name(std::move(name)), m_Level(level) {}

    void SetLevel(Level level) { m_Level = level; }
    // Ask before a line that is costly to make up.
    bool Writes(Level level) const { return level >= m_Level; }

    template <class... Args>
    void Debug(std::string_view format, const Args&... args) const {
        Log(Level::Debug, format, args...);
    }
    template <class... Args>
    void Info(std::string_view format, const Args&... args) const {
        Log(Level::Info, format, args...);
    }
    template <class... Args>
    void Warn(std::string_view format, const Args&... args) const {
        Log(Level::Warning, format, args...);
    }
    template <class... Args>
    void Error(std::string_view format, const Args&... args) const {
        Log(Level::Error, format, args...);
    }

private:
    template <class... Args>
    void Log(Level level, std::string_view format, const Args&... args) const {
        if (Writes(level)) Write(level, CompositeFormat(format, args...));
    }
    void Write(Level level, std::string_view message) const;

    const Appender* m_Appender;
    std::string m_Name;
    Level m_Level;
};

}  // namespace engine
