#pragma once

#include <exception>
#include <source_location>
#include <string>
#include <string_view>

#include "engine/core/Event.h"

namespace engine {

enum class LogType { Error, Assert, Warning, Log, Exception };

std::string_view ToString(LogType type);

struct LogEntry {
    LogType type = LogType::Log;
    std::string message;
    // "File.cpp:12", and for an error what it interrupted.
    std::string origin;
};

// The one stream of messages. It writes nowhere by itself: the console, the log file and tests listen to it.
// What a listener logs while it is being told is dropped, so a failing listener cannot feed itself.
class Log {
public:
    using Place = std::source_location;

    static Event<const LogEntry&>& Received();

    static void Info(std::string_view message, Place place = Place::current());
    static void Warning(std::string_view message, Place place = Place::current());
    static void Error(std::string_view message, Place place = Place::current());
    // Logs type, message and origin. A cancellation and none at all are passed over.
    static void Exception(const std::exception& error, std::string_view during = {});
    static void Exception(const std::exception_ptr& error, std::string_view during = {});
    static void Write(const LogEntry& entry);
    // "FormatError: no number, after IOError: no such file"
    static std::string TextOf(const std::exception& error);
};

}  // namespace engine
