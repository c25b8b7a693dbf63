/*
 * Turns messages and exceptions into entries and hands them to whoever listens to Received().
 * Info, Warning, Error and both forms of Exception end in Write, which raises the event and holds
 * off nested calls. Exceptions get their text from TextOf and their origin from OriginOf.
 */
#include "engine/core/Log.h"

#include <fmt/core.h>

#include "engine/core/Errors.h"
#include "engine/core/Guarded.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/Strings.h"

namespace engine {
namespace {

std::string Describe(const std::source_location& place) {
    const std::string_view path = place.file_name();
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole name is kept.
    return fmt::format("{}:{}", path.substr(path.rfind('/') + 1), place.line());
}

std::string OriginOf(const std::exception& error, std::string_view during) {
    const auto* ours = dynamic_cast<const Error*>(&error);
    if (!ours) {
        return std::string(during);
    }
    // Only the engine's own errors know where they arose; others are left with `during`, which may
    // be empty.
    return during.empty() ? Describe(ours->Origin()) : fmt::format("{}, in {}", Describe(ours->Origin()), during);
}

}  // namespace

std::string_view ToString(LogType type) {
    // Indexed by the enumerator's number, so the names must keep the order of LogType.
    constexpr std::string_view kNames[] = {"Error", "Assert", "Warning", "Log", "Exception"};
    return kNames[static_cast<int>(type)];
}

Event<const LogEntry&>& Log::Received() {
    // Never destroyed: statics may still log while the process ends.
    static auto* const received = new Event<const LogEntry&>;
    return *received;
}

void Log::Info(std::string_view message, Place place) {
    Write({LogType::Log, std::string(message), Describe(place)});
}

void Log::Warning(std::string_view message, Place place) {
    Write({LogType::Warning, std::string(message), Describe(place)});
}

void Log::Error(std::string_view message, Place place) {
    Write({LogType::Error, std::string(message), Describe(place)});
}

void Log::Exception(const std::exception& error, std::string_view during) {
    if (!dynamic_cast<const OperationCancelled*>(&error)) {
        Write({LogType::Exception, TextOf(error), OriginOf(error, during)});
    }
}

void Log::Exception(const std::exception_ptr& error, std::string_view during) {
    if (!error) return;
    try {
        // Rethrowing is the way to get at the type behind the pointer. The overload called below
        // then drops a cancellation.
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        Exception(known, during);
    } catch (...) {
        Write({LogType::Exception, "An error of unknown type", std::string(during)});
    }
}

void Log::Write(const LogEntry& entry) {
    static bool writing = false;
    if (std::exchange(writing, true)) {
        return;
    }
    // Set up only after the check above, so a nested call that is dropped does not clear the flag
    // of the outer one.
    const ScopeExit done{[] { writing = false; }};
    Received()(entry);
}

std::string Log::TextOf(const std::exception& error) {
    // Qualified because inside Log the plain name Error means the method. The text follows the
    // chain of inner errors by recursion until one has none.
    const auto* ours = dynamic_cast<const engine::Error*>(&error);
    const auto* inner = ours ? ErrorAs<std::exception>(ours->Inner()) : nullptr;
    return TypeName(typeid(error)) + ": " + error.what() + (inner ? ", after " + TextOf(*inner) : "");
}

// Meant for a catch block: elsewhere current_exception() is null and nothing is logged.
void LogCurrentError(std::string_view during) {
    Log::Exception(std::current_exception(), during);
}

}  // namespace engine
