#include "engine/audio/AudioClip.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <map>
#include <optional>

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

}  // namespace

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
