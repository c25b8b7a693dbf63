#include "engine/core/ColorField.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <string>
#include <utility>

#include "engine/core/Strings.h"

namespace engine {

namespace {

constexpr std::pair<std::string_view, std::uint32_t> kNames[] = {
    {"red", 0xff0000},    {"cyan", 0x00ffff},   {"blue", 0x0000ff},  {"darkblue", 0x0000a0}, {"lightblue", 0xadd8e6},
    {"purple", 0x800080}, {"yellow", 0xffff00}, {"lime", 0x00ff00},  {"fuchsia", 0xff00ff},  {"white", 0xffffff},
    {"silver", 0xc0c0c0}, {"grey", 0x808080},   {"black", 0x000000}, {"orange", 0xffa500},   {"brown", 0xa52a2a},
    {"maroon", 0x800000}, {"green", 0x008000},  {"olive", 0x808000}, {"navy", 0x000080},     {"teal", 0x008080},
    {"aqua", 0x00ffff},   {"magenta", 0xff00ff}};

}  // namespace

std::optional<Color> ParseColor(std::string_view text) {
    if (!text.starts_with('#')) {
        const auto found = std::ranges::find(kNames, ToLower(text), &std::pair<std::string_view, std::uint32_t>::first);
        return found == std::end(kNames) ? std::nullopt : std::optional(Color::FromHex(found->second));
    }
    std::string digits(text.substr(1));
    if (digits.size() == 3 || digits.size() == 4) {
        std::string twice;
        for (const char digit : digits) twice.append(2, digit);
        digits = twice;
    }
    if (digits.size() == 6) digits += "ff";
    constexpr std::size_t kLength = 8;
    std::uint32_t rgba = 0;
    const char* const end = digits.data() + digits.size();
    const auto [rest, error] = std::from_chars(digits.data(), end, rgba, 16);
    if (digits.size() != kLength || error != std::errc() || rest != end) return std::nullopt;
    return Color::FromHex(rgba >> 8).WithAlpha(static_cast<float>(rgba & 0xff) / 255);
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
