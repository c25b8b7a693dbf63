#include "engine/audio/AudioClip.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstdint>
#include <fstream>
#include <list>
#include <map>
#include <optional>

#include "engine/core/Errors.h"
#include "engine/core/Resources.h"

namespace engine {
namespace {

// The mixer can only measure with a device open, and sounds must take their time without one too.
std::optional<float> MeasureLength(const std::filesystem::path& file) {
    OggVorbis_File stream;
    if (ov_fopen(file.c_str(), &stream) != 0) {
        return std::nullopt;
    }
    const double seconds = ov_time_total(&stream, -1);
    ov_clear(&stream);
    return seconds >= 0 ? std::optional(static_cast<float>(seconds)) : std::nullopt;
}

// A file of plain samples has one header of this size, and then nothing else.
struct WaveHeader {
    char riff[4];
    std::uint32_t riffSize;
    char wave[4];
    char format[4];
    std::uint32_t formatSize;
    std::uint16_t encoding;
    std::uint16_t channels;
    std::uint32_t frequency;
    std::uint32_t bytesPerSecond;
    std::uint16_t bytesPerFrame;
    std::uint16_t bitsPerSample;
    char data[4];
    std::uint32_t dataSize;
};

float MeasureWave(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) throw FileNotFoundError(file.string() + " not found");
    WaveHeader header{};
    stream.read(reinterpret_cast<char*>(&header), sizeof header);
    const auto says = [](const char(&tag)[4], std::string_view text) { return std::string_view(tag, 4) == text; };
    const bool isSound = stream && says(header.riff, "RIFF") && says(header.wave, "WAVE") &&
                         says(header.format, "fmt ") && says(header.data, "data") && header.bytesPerSecond > 0 &&
                         header.dataSize > 0 && std::filesystem::file_size(file) == sizeof header + header.dataSize;
    if (!isSound) throw FormatError(file.string() + " is no whole sound");
    return static_cast<float>(header.dataSize) / static_cast<float>(header.bytesPerSecond);
}

}  // namespace

const AudioClip* AudioClip::FromWave(const std::filesystem::path& file) {
    static std::list<AudioClip> clips;
    const float length = MeasureWave(file);
    const auto isThat = [&](const AudioClip& clip) { return clip.File() == file && clip.Length() == length; };
    const auto known = std::ranges::find_if(clips, isThat);
    return known != clips.end() ? &*known : &clips.emplace_back(AudioClip(file.stem().string(), file, length));
}

const AudioClip* AudioClip::Load(std::string_view path) {
    static std::map<std::filesystem::path, std::optional<AudioClip>> clips;
    if (const auto file = Resources::Find(path, {".ogg"})) {
        const auto [entry, isNew] = clips.try_emplace(*file);
        if (const auto length = isNew ? MeasureLength(*file) : std::nullopt) {
            entry->second = AudioClip(path, *file, *length);
        }
        if (entry->second) {
            return &*entry->second;
        }
    }
    Resources::ReportMissing("sound", path);
    return nullptr;
}

}  // namespace engine
