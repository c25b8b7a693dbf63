#include "engine/audio/Mp3Decoder.h"

#include <mpg123.h>

#include <algorithm>
#include <cstring>

#include "engine/core/Errors.h"

namespace engine {
namespace {

// Ten minutes take 200 MB while they are decoded.
constexpr int kMostSeconds = 600;
// Encoders fill up the last frames, and not all say so.
constexpr long kTolerance = 4 * 1152;

}  // namespace

struct Mp3Decoder::Handle {
    explicit Handle(std::string content) : bytes(std::move(content)) {}
    ~Handle() { mpg123_delete(decoder); }

    static ssize_t Read(void* handle, void* buffer, std::size_t count) {
        auto& self = *static_cast<Handle*>(handle);
        count = std::min(count, self.bytes.size() - self.position);
        std::memcpy(buffer, self.bytes.data() + self.position, count);
        self.position += count;
        return static_cast<ssize_t>(count);
    }

    static off_t Seek(void* handle, off_t offset, int from) {
        auto& self = *static_cast<Handle*>(handle);
        const std::size_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? self.position : self.bytes.size();
        const off_t target = static_cast<off_t>(start) + offset;
        if (target < 0 || target > static_cast<off_t>(self.bytes.size())) return -1;
        self.position = static_cast<std::size_t>(target);
        return target;
    }

    std::string bytes;
    std::size_t position = 0;
    mpg123_handle* decoder = mpg123_new(nullptr, nullptr);
};

Mp3Decoder::Mp3Decoder(std::string bytes) : m_Handle(std::make_unique<Handle>(std::move(bytes))) {
    mpg123_handle* const decoder = m_Handle->decoder;
    mpg123_param(decoder, MPG123_ADD_FLAGS, MPG123_FORCE_FLOAT | MPG123_QUIET, 0);
    mpg123_replace_reader_handle(decoder, &Handle::Read, &Handle::Seek, nullptr);
    long frequency = 0;
    int encoding = 0;
    if (mpg123_open_handle(decoder, m_Handle.get()) != MPG123_OK ||
        mpg123_getformat(decoder, &frequency, &m_Sound.channels, &encoding) != MPG123_OK) {
        throw FormatError("That is no MP3 file");
    }
    m_Sound.frequency = static_cast<int>(frequency);
    // Later frames may say otherwise, and must not.
    mpg123_format_none(decoder);
    mpg123_format(decoder, frequency, m_Sound.channels, MPG123_ENC_FLOAT_32);
    m_Expected = std::max(0L, static_cast<long>(mpg123_length(decoder)));
    if (m_Expected > long{kMostSeconds} * frequency) throw FormatError("The sound is too long");
    // With room for the last step. To move a whole song while it grows would hold the frame after all.
    m_Sound.samples.reserve(static_cast<std::size_t>((m_Expected + frequency) * m_Sound.channels));
}

Mp3Decoder::~Mp3Decoder() = default;

bool Mp3Decoder::DecodeMore(float seconds) {
    const auto count = static_cast<std::size_t>(seconds * static_cast<float>(m_Sound.frequency * m_Sound.channels));
    const std::size_t before = m_Sound.samples.size();
    m_Sound.samples.resize(before + count);
    std::size_t bytes = 0;
    const int outcome = mpg123_read(m_Handle->decoder, m_Sound.samples.data() + before, count * sizeof(float), &bytes);
    m_Sound.samples.resize(before + bytes / sizeof(float));

    if (m_Sound.FrameCount() > kMostSeconds * m_Sound.frequency) throw FormatError("The sound is too long");
    if (outcome == MPG123_OK || outcome == MPG123_NEW_FORMAT) return true;
    const bool isWhole = outcome == MPG123_DONE && m_Sound.FrameCount() > 0;
    if (!isWhole || m_Sound.FrameCount() + kTolerance < m_Expected)
        throw FormatError("The sound is damaged or cut off");
    return false;
}

}  // namespace engine
