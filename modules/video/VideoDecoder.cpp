// Reads films with FFmpeg's libraries. They take long to load, so the program opens this module at the first film.

#include "engine/media/IVideoDecoder.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/channel_layout.h>
#include <libavutil/imgutils.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <cstring>
#include <memory>
#include <stdexcept>
#include <utility>
#include <vector>

namespace {

using engine::IVideoDecoder;

// What a server sends must not choose among the hundreds of readers that these libraries have, nor open other files.
constexpr char kContainers[] = "matroska,webm,mov,mp4,m4a,3gp,3g2,mj2";
constexpr char kCodecs[] = "vp8,vp9,h264,libdav1d,av1,opus,vorbis,aac,libopus,libvorbis";
// The limit is an area, 9,437,184 pixels, so the shape doesn't matter: 3840 x 2160 has 8,294,400
// and passes, upright as well.
constexpr std::int64_t kMostPixels = 4096 * 2304;
constexpr double kMostSeconds = 3600;
// A film whose last pictures are missing by more than this was cut off.
constexpr double kTolerance = 1;

// FFmpeg's freeing functions take the address of a pointer and set it to null. Here that is the
// operator's own copy, since the unique_ptr has let go of the object by then.
template <auto Free>
struct Freer {
    template <class T>
    void operator()(T* object) const {
        Free(&object);
    }
};
using Packet = std::unique_ptr<AVPacket, Freer<av_packet_free>>;
using Frame = std::unique_ptr<AVFrame, Freer<av_frame_free>>;

// Lets FFmpeg read the film from memory as if it were a file. It only points at the bytes, so they
// must outlive each Track that reads them.
struct Bytes {
    const char* first;
    std::size_t count;
    std::size_t position = 0;

    static int Read(void* self, std::uint8_t* buffer, int count) {
        auto& bytes = *static_cast<Bytes*>(self);
        const std::size_t part = std::min(static_cast<std::size_t>(count), bytes.count - bytes.position);
        // The end must be told by this code, as FFmpeg does not take a 0 for it.
        if (part == 0) return AVERROR_EOF;
        std::memcpy(buffer, bytes.first + bytes.position, part);
        bytes.position += part;
        return static_cast<int>(part);
    }

    static std::int64_t Seek(void* self, std::int64_t offset, int from) {
        auto& bytes = *static_cast<Bytes*>(self);
        const auto count = static_cast<std::int64_t>(bytes.count);
        // With this flag FFmpeg asks for the size only, so the position must stay as it is.
        if (from & AVSEEK_SIZE) return count;
        const std::int64_t start = from == SEEK_CUR   ? static_cast<std::int64_t>(bytes.position)
                                   : from == SEEK_END ? count
                                                      : 0;
        // The end itself is allowed, and the next Read there reports the end. Of 1000 bytes, -200
        // from the end leads to 800, and 1 from the end is refused.
        if (start + offset < 0 || start + offset > count) return AVERROR(EINVAL);
        bytes.position = static_cast<std::size_t>(start + offset);
        return start + offset;
    }
};

// One stream of the film, with a reader of its own, so that pictures and sound never wait for each other.
class Track {
public:
    // Throws if the film has no such stream that can be read.
    Track(const char* bytes, std::size_t count, AVMediaType type) : m_Bytes{bytes, count} {
        constexpr int kBufferBytes = 64 * 1024;
        auto* const buffer = static_cast<std::uint8_t*>(av_malloc(kBufferBytes));
        m_Input.reset(avio_alloc_context(buffer, kBufferBytes, 0, &m_Bytes, &Bytes::Read, nullptr, &Bytes::Seek));
        AVFormatContext* container = avformat_alloc_context();
        container->pb = m_Input.get();
        container->flags |= AVFMT_FLAG_CUSTOM_IO;
        AVDictionary* options = nullptr;
        av_dict_set(&options, "format_whitelist", kContainers, 0);
        av_dict_set(&options, "codec_whitelist", kCodecs, 0);
        av_dict_set(&options, "protocol_whitelist", "none", 0);
        const int opened = avformat_open_input(&container, nullptr, nullptr, &options);
        // FFmpeg leaves the options that it did not use in the dictionary, so it is freed whether
        // the opening succeeded or not.
        av_dict_free(&options);
        if (opened < 0) throw std::runtime_error("That is no film");
        // Owned only from here on: when the opening fails, avformat_open_input has already freed
        // the container.
        m_Container.reset(container);
        if (avformat_find_stream_info(container, nullptr) < 0) throw std::runtime_error("The film can't be read");

        const AVCodec* codec = nullptr;
        m_Index = av_find_best_stream(container, type, -1, -1, &codec, 0);
        if (m_Index < 0 || !codec) throw std::runtime_error("The film has no such track");
        m_Decoder.reset(avcodec_alloc_context3(codec));
        avcodec_parameters_to_context(m_Decoder.get(), Stream().codecpar);
        // The decoder checks this for each picture. The constructor of VideoDecoder sees only the
        // size known at the start, and a stream may change its size later.
        m_Decoder->max_pixels = kMostPixels;
        m_Decoder->thread_count = 2;
        if (avcodec_open2(m_Decoder.get(), codec, nullptr) < 0) throw std::runtime_error("The film can't be decoded");
    }

    const AVStream& Stream() const { return *m_Container->streams[m_Index]; }
    const AVCodecContext& Decoder() const { return *m_Decoder; }
    // The container counts in millionths of a second: 12,500,000 gives 12.5. An unknown duration
    // is a hugely negative number, which VideoDecoder turns down.
    double Seconds() const { return static_cast<double>(m_Container->duration) / AV_TIME_BASE; }
    // Counts from the stream's own start, which need not be 0. With a time base of 1/90000 and a
    // start of 900, the stamp 90900 gives 1 second.
    double TimeOf(std::int64_t stamp) const {
        const std::int64_t start = Stream().start_time == AV_NOPTS_VALUE ? 0 : Stream().start_time;
        return static_cast<double>(stamp - start) * av_q2d(Stream().time_base);
    }

    // None at the end, and where the film is broken.
    Frame Next() {
        Frame frame(av_frame_alloc());
        for (;;) {
            // One packet may give no frame or several, so the decoder is first asked for what it
            // has, and gets a packet only when it answers EAGAIN.
            const int received = avcodec_receive_frame(m_Decoder.get(), frame.get());
            if (received == 0) return frame;
            if (received != AVERROR(EAGAIN)) return nullptr;
            const Packet packet = NextPacket();
            // At the end of the film the packet is null, which makes the decoder hand out the
            // frames it still holds back. A packet that it refuses is skipped, and the loop goes
            // on with the next one.
            if (avcodec_send_packet(m_Decoder.get(), packet.get()) < 0 && !packet) return nullptr;
        }
    }

    // Where the last packet begins. Only before the first frame is read.
    double FindEnd() {
        // Packets come in the order of decoding, so the last one read need not be the latest: with
        // the times 0, 3, 1, 2 the end is 3. Nothing is decoded for this.
        double end = 0;
        while (const Packet packet = NextPacket()) end = std::max(end, TimeOf(packet->pts));
        Rewind();
        return end;
    }

    void Rewind() {
        // Seeking moves only the container. The decoder must forget its old frames too, and once
        // it has been drained it takes no packets until it is flushed.
        av_seek_frame(m_Container.get(), m_Index, 0, AVSEEK_FLAG_BACKWARD);
        avcodec_flush_buffers(m_Decoder.get());
    }

private:
    struct InputFreer {
        void operator()(AVIOContext* input) const {
            // FFmpeg may have replaced the buffer given to it by another, so the one to free is
            // the one the input holds now.
            av_freep(&input->buffer);
            avio_context_free(&input);
        }
    };

    Packet NextPacket() {
        Packet packet(av_packet_alloc());
        while (av_read_frame(m_Container.get(), packet.get()) >= 0) {
            if (packet->stream_index == m_Index) return packet;
            // Packets of the other streams are dropped, and each must give up its data before the
            // next is read into the same object.
            av_packet_unref(packet.get());
        }
        return nullptr;
    }

    // The input keeps this member's address, so a Track must stay where it was built. The order
    // counts as well: the members below go first, so the container is closed while its input still
    // exists.
    Bytes m_Bytes;
    std::unique_ptr<AVIOContext, InputFreer> m_Input;
    std::unique_ptr<AVFormatContext, Freer<avformat_close_input>> m_Container;
    std::unique_ptr<AVCodecContext, Freer<avcodec_free_context>> m_Decoder;
    int m_Index = -1;
};

// Plays one film from two Tracks over the same bytes. Draw follows the time it is given, forwards
// or backwards, while ReadSound goes on from where its last call ended.
class VideoDecoder : public IVideoDecoder {
public:
    VideoDecoder(const char* bytes, std::size_t count) : m_Pictures(bytes, count, AVMEDIA_TYPE_VIDEO) {
        // An unknown rate has a 0 in it and counts as 30. 30000/1001 gives about 29.97, and 120 is
        // cut to 60.
        const AVRational rate = m_Pictures.Stream().avg_frame_rate;
        m_Facts = {.width = m_Pictures.Decoder().width,
                   .height = m_Pictures.Decoder().height,
                   .seconds = m_Pictures.Seconds(),
                   .framesPerSecond = rate.num > 0 && rate.den > 0 ? std::min(av_q2d(rate), 60.0) : 30};
        const bool isUsable = m_Facts.width > 0 && m_Facts.height > 0 && m_Facts.seconds > 0 &&
                              m_Facts.seconds <= kMostSeconds &&
                              std::int64_t{m_Facts.width} * m_Facts.height <= kMostPixels;
        if (!isUsable) throw std::runtime_error("The film is too large or too long");
        // With a stated length of 10 s, a last packet at 9.0 s still passes, and one at 8.9 s does
        // not.
        if (m_Pictures.FindEnd() + kTolerance < m_Facts.seconds) throw std::runtime_error("The film breaks off");
        try {
            m_Sound = std::make_unique<Track>(bytes, count, AVMEDIA_TYPE_AUDIO);
            m_Facts.hasSound = true;
        } catch (const std::runtime_error&) {
            // A silent film.
        }
    }

    ~VideoDecoder() override {
        sws_freeContext(m_Scaler);
        swr_free(&m_Resampler);
    }

    Facts GetFacts() const override { return m_Facts; }

    bool Draw(double seconds, std::uint32_t* pixels, int width, int height) override {
        // The decoder only runs forwards, so a step back starts again at the first picture and
        // decodes up to the time asked for.
        if (m_Shown && seconds < m_Pictures.TimeOf(m_Shown->best_effort_timestamp)) {
            m_Pictures.Rewind();
            m_Shown.reset();
            m_Next.reset();
        }
        if (!m_Shown) {
            m_Shown = m_Pictures.Next();
            m_Next = m_Pictures.Next();
        }
        // A picture stays until the time of the next one has come. With pictures at 0, 0.04 and
        // 0.08 s, 0.05 shows the second. After the last one m_Next is empty, and m_Shown stays.
        while (m_Next && m_Pictures.TimeOf(m_Next->best_effort_timestamp) <= seconds) {
            m_Shown = std::exchange(m_Next, m_Pictures.Next());
        }
        return m_Shown && Stretch(*m_Shown, pixels, width, height);
    }

    int ReadSound(float* samples, int frameCount, int frequency) override {
        if (!m_Sound) return 0;
        // Two floats make one stereo frame. What a decoded frame brings beyond the request waits
        // in m_Samples: of 2048 floats a request for 800 frames takes 1600, and 448 are left for
        // the next call.
        while (static_cast<int>(m_Samples.size()) < 2 * frameCount) {
            const Frame frame = m_Sound->Next();
            if (!frame || !Resample(*frame, frequency)) break;
        }
        const auto count = std::min<std::ptrdiff_t>(std::ssize(m_Samples), 2 * frameCount);
        std::copy_n(m_Samples.begin(), count, samples);
        m_Samples.erase(m_Samples.begin(), m_Samples.begin() + count);
        // Counted in stereo frames. Fewer than asked for means that the sound has ended or could
        // not be read on.
        return static_cast<int>(count / 2);
    }

private:
    bool Stretch(const AVFrame& frame, std::uint32_t* pixels, int width, int height) {
        // Gives back the same scaler while sizes and format stay the same, and otherwise frees it
        // and makes a new one.
        m_Scaler = sws_getCachedContext(m_Scaler, frame.width, frame.height, static_cast<AVPixelFormat>(frame.format),
                                        width, height, AV_PIX_FMT_BGRA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        if (!m_Scaler) return false;
        // Films say by which of two formulas their colours were reckoned; by the wrong one, all would be greenish.
        const bool isLarge = frame.height >= 720;
        // A film that doesn't name its formula is judged by its height: 720 rows or more count as
        // BT.709, fewer as SMPTE 170M.
        const int space = frame.colorspace != AVCOL_SPC_UNSPECIFIED ? frame.colorspace
                          : isLarge                                 ? AVCOL_SPC_BT709
                                                                    : AVCOL_SPC_SMPTE170M;
        const int* const formula = sws_getCoefficients(space);
        const bool isFull = frame.color_range == AVCOL_RANGE_JPEG;
        // The source may use the full range of values or the narrower one of television; the
        // result is always full. 0 and the two 1 << 16 leave brightness, contrast and saturation
        // unchanged, as 1 << 16 stands for 1.0.
        sws_setColorspaceDetails(m_Scaler, formula, isFull, sws_getCoefficients(SWS_CS_DEFAULT), 1, 0, 1 << 16,
                                 1 << 16);
        std::uint8_t* const rows[] = {reinterpret_cast<std::uint8_t*>(pixels)};
        const int strides[] = {width * static_cast<int>(sizeof *pixels)};
        return sws_scale(m_Scaler, frame.data, frame.linesize, 0, frame.height, rows, strides) == height;
    }

    bool Resample(const AVFrame& frame, int frequency) {
        // Made once, from the first frame and the frequency of that call, so a caller must keep to
        // one frequency for the whole film.
        if (!m_Resampler) {
            AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
            swr_alloc_set_opts2(&m_Resampler, &stereo, AV_SAMPLE_FMT_FLT, frequency,
                                const_cast<AVChannelLayout*>(&frame.ch_layout),
                                static_cast<AVSampleFormat>(frame.format), frame.sample_rate, 0, nullptr);
            if (!m_Resampler || swr_init(m_Resampler) < 0) return false;
        }
        const std::size_t before = m_Samples.size();
        // An upper bound, which includes what the resampler holds back from earlier frames. The
        // vector grows by that much and is then cut to what was really made; after a failure it
        // has its old length again.
        const int room = swr_get_out_samples(m_Resampler, frame.nb_samples);
        m_Samples.resize(before + 2 * static_cast<std::size_t>(std::max(room, 0)));
        // Taken only after the resize, which may move the samples elsewhere.
        auto* out = reinterpret_cast<std::uint8_t*>(m_Samples.data() + before);
        const int made = swr_convert(m_Resampler, &out, room, const_cast<const std::uint8_t**>(frame.extended_data),
                                     frame.nb_samples);
        m_Samples.resize(before + 2 * static_cast<std::size_t>(std::max(made, 0)));
        return made >= 0;
    }

    Track m_Pictures;
    std::unique_ptr<Track> m_Sound;
    Facts m_Facts;
    Frame m_Shown;
    Frame m_Next;
    SwsContext* m_Scaler = nullptr;
    SwrContext* m_Resampler = nullptr;
    std::vector<float> m_Samples;
};

}  // namespace

// C linkage keeps the name plain, so that it can be looked up in the opened module. The caller
// owns the decoder and must keep the bytes as long as it lives. On failure the result is null and
// why holds the reason.
extern "C" __attribute__((visibility("default"))) IVideoDecoder* OpenVideo(const char* bytes, std::size_t count,
                                                                           std::string& why) {
    av_log_set_level(AV_LOG_QUIET);
    try {
        return new VideoDecoder(bytes, count);
    } catch (const std::exception& error) {
        why = error.what();
        return nullptr;
    }
}
