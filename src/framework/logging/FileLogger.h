#pragma once

#include <cstdint>
#include <filesystem>

#include "engine/container/Lifecycle.h"
#include "framework/logging/ILogAppender.h"

namespace framework {

// Appends each message to a file, with its time. A file that has grown too large becomes NAME-prev and a new one
// begins, so there are two at most. Nothing is buffered, and an entry that cannot be written is silently lost.
class FileLogger : public ILogAppender, public engine::IInitializable {
public:
    struct Settings {
        std::filesystem::path filePath;
        std::uintmax_t maxSize = 1024 * 1024;
    };

    // A file name without an extension is an ArgumentError.
    explicit FileLogger(Settings settings);

    const std::filesystem::path& FilePath() const { return m_Settings.filePath; }
    std::uintmax_t MaxSize() const { return m_Settings.maxSize; }

    void Initialize() override;
    void Log(const engine::LogEntry& entry) override;

private:
    void RotateIfFull() const;

    Settings m_Settings;
    std::filesystem::path m_FilePreviousPath;
    bool m_Initialized = false;
};

}  // namespace framework
