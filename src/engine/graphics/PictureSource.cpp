#include "engine/graphics/PictureSource.h"

#include <SDL_image.h>
#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <future>
#include <optional>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Strings.h"
#include "engine/graphics/paint/SdlSurface.h"

namespace engine {
namespace {

constexpr float kLargestNominalSide = 16384;
constexpr int kPixelsPerBand = 1 << 17;

SDL_RWops* StreamOf(std::string_view bytes) {
    return SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
}

std::optional<std::string_view> AttributeOf(std::string_view tag, std::string_view name) {
    const std::string start = fmt::format("{}=", name);
    for (std::size_t at = tag.find(start); at != std::string_view::npos; at = tag.find(start, at + 1)) {
        const std::string_view quoted = tag.substr(at + start.size());
        const bool isWholeName = Trim(tag.substr(at - 1, 1)).empty();
        if (isWholeName && !quoted.empty()) return quoted.substr(1, quoted.find(quoted.front(), 1) - 1);
    }
    return std::nullopt;
}

std::optional<float> LengthOf(std::string_view tag, std::string_view name) {
    return ParseFloat(ReplaceAll(AttributeOf(tag, name).value_or(""), "px", ""));
}

std::optional<Rect> ViewBoxOf(std::string_view tag) {
    std::vector<float> numbers;
    for (const std::string& word : Split(ReplaceAll(AttributeOf(tag, "viewBox").value_or(""), ",", " "), ' ')) {
        if (const auto number = ParseFloat(word)) numbers.push_back(*number);
    }
    if (numbers.size() != 4 || !(numbers[2] > 0 && numbers[3] > 0)) return std::nullopt;
    return Rect{numbers[0], numbers[1], numbers[2], numbers[3]};
}

class BitmapSource : public PictureSource {
public:
    explicit BitmapSource(Image pixels) : m_Pixels(std::move(pixels)) {}

    int Width() const override { return m_Pixels.Width(); }
    int Height() const override { return m_Pixels.Height(); }
    Image Render(int width, int height) const override { return m_Pixels.Resized(width, height); }

private:
    Image m_Pixels;
};

class SvgSource : public PictureSource {
public:
    static std::unique_ptr<PictureSource> Parse(std::string_view text) {
        const std::size_t tagStart = text.find("<svg");
        const std::size_t tagEnd = text.find('>', tagStart);
        if (tagEnd == std::string_view::npos || text.find("</svg>", tagEnd) == std::string_view::npos) return nullptr;

        const std::string_view tag = text.substr(tagStart, tagEnd - tagStart);
        const std::optional<Rect> viewBox = ViewBoxOf(tag);
        const Vector2 size{LengthOf(tag, "width").value_or(viewBox ? viewBox->width : 0),
                           LengthOf(tag, "height").value_or(viewBox ? viewBox->height : 0)};
        const auto isSensible = [](float side) { return side >= 1 && side <= kLargestNominalSide; };
        if (!isSensible(size.x) || !isSensible(size.y)) return nullptr;

        return std::make_unique<SvgSource>(size, viewBox.value_or(Rect::At({}, size)), tag, text.substr(tagEnd));
    }

    SvgSource(Vector2 size, const Rect& viewBox, std::string_view openTag, std::string_view rest)
        : m_Size(size), m_ViewBox(viewBox), m_OpenTag(openTag), m_Rest(rest), m_HasStrokes(Contains(rest, "stroke")) {}

    int Width() const override { return RoundToInt(m_Size.x); }
    int Height() const override { return RoundToInt(m_Size.y); }

    Image Render(int width, int height) const override {
        const auto [smaller, larger] =
            std::minmax({static_cast<float>(width) / m_Size.x, static_cast<float>(height) / m_Size.y});
        // The reader gives a stroke one width in all directions, which shows once a picture is pulled far out of shape.
        constexpr float kUnnoticedStretch = 1.4f;
        if (!m_HasStrokes || larger <= smaller * kUnnoticedStretch) return Draw(width, height);
        const Vector2 inShape = m_Size * std::min(larger, 2 * smaller);
        return Draw(CeilToInt(inShape.x), CeilToInt(inShape.y)).Resized(width, height);
    }

private:
    // A background takes a tenth of a second on one core, so large pictures are drawn in bands on all of them.
    Image Draw(int width, int height) const {
        Image image(width, height);
        const int bandHeight = std::max(kPixelsPerBand / width, 1);
        std::atomic<int> nextTop = 0;
        const auto drawBands = [&] {
            for (int top = 0; (top = nextTop.fetch_add(bandHeight)) < height;) {
                DrawBand(image, top, std::min(bandHeight, height - top));
            }
        };
        const int workers =
            std::min((height - 1) / bandHeight + 1, static_cast<int>(std::thread::hardware_concurrency()));
        std::vector<std::future<void>> helpers;
        for (int worker = 1; worker < workers; ++worker) helpers.push_back(std::async(std::launch::async, drawBands));
        drawBands();
        for (std::future<void>& helper : helpers) helper.get();
        return image;
    }

    // The reader's own scaling keeps the shape and may miss the size by a pixel. Of two attributes it takes the later.
    void DrawBand(Image& image, int top, int rows) const {
        const double unitsPerRow = static_cast<double>(m_ViewBox.height) / image.Height();
        const std::string sized =
            fmt::format(R"({} width="{}" height="{}" viewBox="{:f} {:f} {:f} {:f}" preserveAspectRatio="none"{})",
                        m_OpenTag, image.Width(), rows, m_ViewBox.x, m_ViewBox.y + top * unitsPerRow, m_ViewBox.width,
                        rows * unitsPerRow, m_Rest);
        SDL_RWops* stream = StreamOf(sized);
        const Image band = ToImage(SdlSurface(IMG_LoadSVG_RW(stream)));
        SDL_RWclose(stream);
        if (band.Width() == image.Width() && band.Height() == rows) std::ranges::copy(band.Pixels(), image.Row(top));
    }

    Vector2 m_Size;
    Rect m_ViewBox;
    std::string m_OpenTag;  // Without its closing bracket.
    std::string m_Rest;
    bool m_HasStrokes;
};

}  // namespace

std::unique_ptr<PictureSource> PictureSource::FromBytes(std::string_view bytes) {
    const bool isBitmap = bytes.starts_with("\x89PNG") || bytes.starts_with("\xff\xd8");
    if (!isBitmap) return SvgSource::Parse(bytes);
    return FromPixels(ToImage(SdlSurface(IMG_Load_RW(StreamOf(bytes), SDL_TRUE))));
}

std::unique_ptr<PictureSource> PictureSource::FromPixels(Image pixels) {
    return pixels.IsEmpty() ? nullptr : std::make_unique<BitmapSource>(std::move(pixels));
}

}  // namespace engine
