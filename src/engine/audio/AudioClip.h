#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace engine {

// A sound file, as a rule among the resources. Loading only measures it; it is decoded when a sound card first plays
// it. The engine owns every clip for the life of the process.
class AudioClip {
public:
    // None, with one log line, for a missing or broken file.
    static const AudioClip* Load(std::string_view path);
    // A WAVE file that the program has written. A missing one is a FileNotFoundError, a damaged one a FormatError.
    static const AudioClip* FromWave(const std::filesystem::path& file);

    // The resource path, as it was first asked for.
    const std::string& Name() const { return m_Name; }
    const std::filesystem::path& File() const { return m_File; }
    // In seconds.
    float Length() const { return m_Length; }

private:
    AudioClip(std::string_view name, std::filesystem::path file, float length)
        : m_Name(name), m_File(std::move(file)), m_Length(length) {}

    std::string m_Name;
    std::filesystem::path m_File;
    float m_Length;
};

}  // namespace engine
