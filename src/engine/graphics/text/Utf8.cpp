#include "engine/graphics/text/Utf8.h"

#include <bit>
#include <optional>

namespace engine {
namespace {

constexpr char32_t kReplacement = 0xfffd;
constexpr char32_t kLastLetter = 0x10ffff;

std::optional<char32_t> DecodeSequence(std::string_view bytes) {
    char32_t letter = static_cast<unsigned char>(bytes.front()) & (0x7fU >> bytes.size());
    for (const char byte : bytes.substr(1)) {
        if ((byte & 0xc0) != 0x80) return std::nullopt;
        letter = letter << 6 | static_cast<char32_t>(byte & 0x3f);
    }
    return letter <= kLastLetter ? letter : kReplacement;
}

}  // namespace

std::u32string DecodeUtf8(std::string_view text) {
    std::u32string letters;
    while (!text.empty()) {
        const auto first = static_cast<unsigned char>(text.front());
        const auto length = static_cast<std::size_t>(std::countl_one(first));
        const bool startsSequence = length >= 2 && length <= 4 && length <= text.size();
        const auto letter = startsSequence ? DecodeSequence(text.substr(0, length)) : std::nullopt;
        letters += letter.value_or(length == 0 ? first : kReplacement);
        text.remove_prefix(letter ? length : 1);
    }
    return letters;
}

std::string EncodeUtf8(std::u32string_view letters) {
    std::string text;
    for (const char32_t letter : letters) {
        const int following = (letter >= 0x80) + (letter >= 0x800) + (letter >= 0x10000);
        const char32_t lengthMark = following == 0 ? 0 : 0xff80 >> following;
        text += static_cast<char>(lengthMark | letter >> 6 * following);
        for (int index = following - 1; index >= 0; --index)
            text += static_cast<char>(0x80 | (letter >> 6 * index & 0x3f));
    }
    return text;
}

}  // namespace engine
