/*
 * Formats each log entry as a block of text with a UTC time and appends it to the log file by
 * path, so no file stays open between entries. Log drives the rest: it prepares the folder on the
 * first entry, moves a full file aside and then appends. The rotation has to come before the
 * append, which then begins the new file.
 */
#include "framework/logging/FileLogger.h"

#include <fmt/chrono.h>

#include <chrono>
#include <utility>

#include "engine/core/Errors.h"
#include "engine/core/Guarded.h"
#include "engine/core/Time.h"
#include "engine/files/Files.h"

namespace framework {
namespace {

using namespace engine;
namespace fs = std::filesystem;

// "2031-05-04T09:30:00.25Z": the fraction has no trailing zeros, and no point when nothing is left of it.
std::string Timestamp(std::chrono::system_clock::time_point time) {
    using namespace std::chrono;
    const auto wholeSeconds = floor<seconds>(time);
    // 250 ms gives ".250", cut to ".25". For 0 ms nothing but points and zeros is found, so the
    // search returns npos, npos + 1 wraps to 0 and the whole fraction goes.
    std::string fraction = fmt::format(".{:03}", floor<milliseconds>(time - wholeSeconds).count());
    fraction.erase(fraction.find_last_not_of(".0") + 1);
    return fmt::format("{:%Y-%m-%dT%H:%M:%S}{}Z", fmt::gmtime(system_clock::to_time_t(wholeSeconds)), fraction);
}

std::string EntryText(const LogEntry& entry) {
    const bool withTrace = (entry.type == LogType::Log || entry.type == LogType::Exception) && !entry.origin.empty();
    return fmt::format("[{}] {}: {}{}\n\n", Timestamp(Time::UtcNow()), ToString(entry.type), entry.message,
                       withTrace ? "\nStackTrace: " + entry.origin : "");
}

}  // namespace

FileLogger::FileLogger(Settings settings) : m_Settings(std::move(settings)) {
    const fs::path& path = FilePath();
    if (!path.has_extension()) throw ArgumentError("file path must contain an extension");
    // "logs/game.log" gives "logs/game-prev.log".
    m_FilePreviousPath = path.parent_path() / (path.stem().string() + "-prev" + path.extension().string());
}

void FileLogger::Initialize() {
    // The flag is set before the work, so the message below can come back through Log without
    // starting this again.
    if (std::exchange(m_Initialized, true)) return;
    const fs::path folder = fs::absolute(FilePath()).parent_path();
    // The game starts without its log rather than not at all.
    Guarded("making the log's folder", [&folder] { Files::CreateFolders(folder); });
    engine::Log::Info("Initialize filelogger in : " + folder.string());
}

void FileLogger::Log(const LogEntry& entry) {
    try {
        Initialize();
        RotateIfFull();
        Files::Append(FilePath(), EntryText(entry));
    } catch (const std::exception&) {
        // There is nowhere to report that the log cannot be written.
    }
}

void FileLogger::RotateIfFull() const {
    std::error_code missing;
    // With the error code, a file that doesn't exist yet is no exception, just nothing to rotate.
    // The size is taken before the append, so the last entry may carry a file past the limit. The
    // rename replaces an earlier "-prev" file.
    const std::uintmax_t size = fs::file_size(FilePath(), missing);
    if (!missing && size > MaxSize()) fs::rename(FilePath(), m_FilePreviousPath);
}

}  // namespace framework
