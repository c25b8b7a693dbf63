#include "engine/core/ColorField.h"

#include <charconv>

#include <fmt/core.h>

namespace engine {

std::optional<Color> ParseColor(std::string_view text) {
    constexpr std::size_t kLength = 7;
    if (text.size() != kLength || text.front() != '#') return std::nullopt;
    std::uint32_t rgb = 0;
    const char* const end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data() + 1, end, rgb, 16);
    return error == std::errc() && rest == end ? std::optional(Color::FromHex(rgb)) : std::nullopt;
}

void FieldKind<Color>::Read(const FieldReader& in, Color& value) {
    const std::optional<Color> color = ParseColor(in.Text());
    color ? void(value = *color) : in.Fail("a colour such as \"#2f66b3\"");
}

void FieldKind<Color>::Write(FieldWriter& out, const Color& value) {
    const auto byte = [](float share) { return RoundToInt(Clamp01(share) * 255); };
    out.Text(fmt::format("#{:02x}{:02x}{:02x}", byte(value.r), byte(value.g), byte(value.b)));
}

}  // namespace engine
