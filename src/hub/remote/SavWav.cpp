/*
 * Builds a WAVE file in memory and writes it to disk in one go. Save hands the work to Beside,
 * where the steps share one string: CreateEmpty reserves the header's place, ConvertAndWrite
 * appends the samples, and WriteHeader fills in the sizes. That order matters, because the header
 * states the length of the finished file.
 */
#include "hub/remote/SavWav.h"

#include <algorithm>
#include <cstdint>

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/tasks/Beside.h"

namespace hub {

using namespace engine;

namespace {

constexpr int kBytesPerSample = 2;

// The lowest byte first.
std::string Number(int bytes, std::uint32_t value) {
    // Number(4, 16) gives the bytes 16, 0, 0, 0. More than 4 bytes are not allowed, as the shift
    // would reach the width of the value.
    std::string number;
    for (int i = 0; i < bytes; ++i) number += static_cast<char>(value >> 8 * i);
    return number;
}

}  // namespace

Task<bool> SavWav::Save(std::string filename, SampledSound clip) {
    // Lower case serves the comparison only: "Song.WAV" keeps its name.
    if (!ToLower(filename).ends_with(".wav")) filename += ".wav";
    const std::filesystem::path path = Folders::PersistentData() / filename;
    Log::Info(path.string());
    // The work owns its path and its samples, so it doesn't lean on anything of the caller's.
    co_await Beside([path, clip = std::move(clip)] {
        std::string file = CreateEmpty();
        ConvertAndWrite(file, clip);
        WriteHeader(file, clip);
        Files::WriteSafely(path, file);
    });
    co_return true;
}

std::string SavWav::CreateEmpty() {
    return std::string(HEADER_SIZE, '\0');
}

// A song has millions of them.
void SavWav::ConvertAndWrite(std::string& file, const SampledSound& clip) {
    const std::size_t start = file.size();
    // Grown once, before the pointer is taken: a later change of size could move the text and
    // leave the pointer dangling.
    file.resize(start + clip.samples.size() * kBytesPerSample);
    char* out = file.data() + start;
    for (const float sample : clip.samples) {
        // Without the limits a sample beyond 1 would not fit into 16 bits. 1.0 becomes 32767, -1.0
        // becomes -32767, and 0.5 becomes 16383, written as the bytes FF 3F.
        const auto value = static_cast<std::int16_t>(std::clamp(sample, -1.0f, 1.0f) * 32767);
        *out++ = static_cast<char>(value);
        *out++ = static_cast<char>(value >> 8);
    }
}

void SavWav::WriteHeader(std::string& file, const SampledSound& clip) {
    const auto channels = static_cast<std::uint32_t>(clip.channels);
    const auto frequency = static_cast<std::uint32_t>(clip.frequency);
    // The size leaves out the 8 bytes up to and including itself. With 100 frames of stereo the
    // samples take 400 bytes, the file 444, and this says 436.
    std::string header = "RIFF" + Number(4, static_cast<std::uint32_t>(file.size()) - 8) + "WAVEfmt ";
    header += Number(4, 16);  // The size of this part.
    header += Number(2, 1);   // Plain samples.
    // For stereo at 44100 Hz the last number is 176400 bytes a second; after it come 4 bytes a
    // frame and 16 bits a sample.
    header += Number(2, channels) + Number(4, frequency) + Number(4, frequency * channels * kBytesPerSample);
    header += Number(2, channels * kBytesPerSample) + Number(2, 8 * kBytesPerSample);
    header += "data" + Number(4, static_cast<std::uint32_t>(clip.FrameCount()) * channels * kBytesPerSample);
    // The header must be exactly HEADER_SIZE long, or replacing would shift the samples behind it.
    file.replace(0, HEADER_SIZE, header);
}

}  // namespace hub
