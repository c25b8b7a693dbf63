#include "engine/graphics/PictureSource.h"

#include <SDL_image.h>
#include <fmt/format.h>

#include <optional>
#include <string>
#include <utility>

#include "engine/core/Geometry.h"
#include "engine/core/Strings.h"
#include "engine/graphics/paint/SdlSurface.h"

namespace engine {
namespace {

constexpr float kLargestNominalSide = 16384;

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

Vector2 NominalSizeOf(std::string_view tag) {
    std::vector<std::string> box = Split(ReplaceAll(AttributeOf(tag, "viewBox").value_or(""), ",", " "), ' ');
    std::erase(box, "");
    box.resize(4);
    return {LengthOf(tag, "width").value_or(ParseFloat(box[2]).value_or(0)),
            LengthOf(tag, "height").value_or(ParseFloat(box[3]).value_or(0))};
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
        const Vector2 size = NominalSizeOf(tag);
        const auto isSensible = [](float side) { return side >= 1 && side <= kLargestNominalSide; };
        if (!isSensible(size.x) || !isSensible(size.y)) return nullptr;

        const std::string wholePage = fmt::format("0 0 {} {}", size.x, size.y);
        const std::string_view viewBox = AttributeOf(tag, "viewBox").value_or(wholePage);
        return std::make_unique<SvgSource>(size, fmt::format(R"({} viewBox="{}")", tag, viewBox), text.substr(tagEnd));
    }

    SvgSource(Vector2 size, std::string openTag, std::string_view rest)
        : m_Size(size), m_OpenTag(std::move(openTag)), m_Rest(rest), m_HasStrokes(Contains(rest, "stroke")) {}

    int Width() const override { return RoundToInt(m_Size.x); }
    int Height() const override { return RoundToInt(m_Size.y); }

    Image Render(int width, int height) const override {
        const auto [smaller, larger] =
            std::minmax({static_cast<float>(width) / m_Size.x, static_cast<float>(height) / m_Size.y});
        // The reader gives a stroke one width in all directions, which shows once a picture is pulled far out of shape.
        constexpr float kUnnoticedStretch = 1.4f;
        if (!m_HasStrokes || larger <= smaller * kUnnoticedStretch) return Draw(width, height).Resized(width, height);
        const Vector2 inShape = m_Size * std::min(larger, 2 * smaller);
        return Draw(CeilToInt(inShape.x), CeilToInt(inShape.y)).Resized(width, height);
    }

private:
    // The reader's own scaling keeps the shape and may miss the size by a pixel. Of two attributes it takes the later.
    Image Draw(int width, int height) const {
        const std::string sized =
            fmt::format(R"({} width="{}" height="{}" preserveAspectRatio="none"{})", m_OpenTag, width, height, m_Rest);
        return ToImage(SdlSurface(IMG_LoadTyped_RW(StreamOf(sized), SDL_TRUE, "SVG")));
    }

    Vector2 m_Size;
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
