#include "hub/remote/SavWav.h"

#include <algorithm>
#include <cstdint>

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace hub {

using namespace engine;

namespace {

constexpr int kBytesPerSample = 2;

// The lowest byte first.
void Write(std::ostream& out, int bytes, std::uint32_t value) {
    for (int i = 0; i < bytes; ++i) out.put(static_cast<char>(value >> 8 * i));
}

}  // namespace

bool SavWav::Save(std::string filename, const SampledSound& clip) {
    if (!ToLower(filename).ends_with(".wav")) filename += ".wav";
    const std::filesystem::path path = Folders::PersistentData() / filename;
    Log::Info(path.string());
    std::stringstream file = CreateEmpty();
    ConvertAndWrite(file, clip);
    WriteHeader(file, clip);
    Files::WriteSafely(path, file.view());
    return true;
}

std::stringstream SavWav::CreateEmpty() {
    std::stringstream file;
    file << std::string(HEADER_SIZE, '\0');
    return file;
}

void SavWav::ConvertAndWrite(std::stringstream& fileStream, const SampledSound& clip) {
    std::string bytes;
    bytes.reserve(clip.samples.size() * kBytesPerSample);
    for (const float sample : clip.samples) {
        const auto value = static_cast<std::int16_t>(std::clamp(sample, -1.0f, 1.0f) * 32767);
        bytes += static_cast<char>(value);
        bytes += static_cast<char>(value >> 8);
    }
    fileStream << bytes;
}

void SavWav::WriteHeader(std::stringstream& fileStream, const SampledSound& clip) {
    const auto fileSize = static_cast<std::uint32_t>(fileStream.view().size());
    const auto channels = static_cast<std::uint32_t>(clip.channels);
    const auto frequency = static_cast<std::uint32_t>(clip.frequency);
    fileStream.seekp(0);
    fileStream << "RIFF";
    Write(fileStream, 4, fileSize - 8);
    fileStream << "WAVEfmt ";
    Write(fileStream, 4, 16);  // The size of this part.
    Write(fileStream, 2, 1);   // Plain samples.
    Write(fileStream, 2, channels);
    Write(fileStream, 4, frequency);
    Write(fileStream, 4, frequency * channels * kBytesPerSample);
    Write(fileStream, 2, channels * kBytesPerSample);
    Write(fileStream, 2, 8 * kBytesPerSample);
    fileStream << "data";
    Write(fileStream, 4, static_cast<std::uint32_t>(clip.FrameCount()) * channels * kBytesPerSample);
}

}  // namespace hub
