#include "engine/graphics/text/TextLayout.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "engine/core/Strings.h"
#include "engine/graphics/text/Typesetter.h"
#include "engine/graphics/text/Utf8.h"

namespace engine {
namespace {

constexpr std::size_t kMostRememberedLayouts = 4096;
constexpr int kLargestRenderedSide = 4096;
// In font sizes. One height for all files keeps the line straight where letters come from several.
constexpr float kBaseline = 0.98f;

// Chinese and Japanese, which have no spaces. Korean has, and breaks at them.
bool IsWrittenWithoutSpaces(char32_t letter) {
    return (letter >= 0x2e80 && letter <= 0x9fff) || (letter >= 0xff00 && letter <= 0xffef);
}

bool MayBreakBefore(std::u32string_view letters, std::size_t index) {
    constexpr std::u32string_view kNeverFirst = U" !?:;,.)»、。，．！？：；）」』ー…っゃゅょッャュョ";
    constexpr std::u32string_view kNeverLast = U"(«（「『";
    const char32_t before = letters[index - 1];
    const char32_t after = letters[index];
    if (kNeverFirst.find(after) != kNeverFirst.npos || kNeverLast.find(before) != kNeverLast.npos) return false;
    // A hyphen after a space is a minus sign, and stays with its number.
    const bool afterHyphen = before == U'-' && index >= 2 && letters[index - 2] != U' ';
    return before == U' ' || afterHyphen || IsWrittenWithoutSpaces(before) || IsWrittenWithoutSpaces(after);
}

std::u32string_view WithoutTrailingSpaces(std::u32string_view letters) {
    return letters.substr(0, letters.find_last_not_of(U' ') + 1);
}

// How many letters go on the first line of a text that is too long for one: at least one.
std::size_t FirstLineLength(const Font& font, std::u32string_view letters, int maxWidth) {
    const auto fits = [&](std::size_t count) {
        return typesetter::WidthOf(font, WithoutTrailingSpaces(letters.substr(0, count))) <= maxWidth;
    };
    std::size_t length = 0;
    for (std::size_t count = 1; count <= letters.size(); ++count) {
        if (count < letters.size() && !MayBreakBefore(letters, count)) continue;
        if (!fits(count)) break;
        length = count;
    }
    if (length > 0) return length;
    for (length = 1; length < letters.size() && fits(length + 1);) ++length;
    return length;
}

}  // namespace

std::shared_ptr<const TextLayout> TextLayout::Get(const Font& font, std::string_view text, float maxWidth,
                                                  LineAlignment alignment) {
    // The key looks at the layout's own copy of the text.
    using Key = std::tuple<const Font*, int, LineAlignment, std::string_view>;
    static std::map<Key, std::shared_ptr<const TextLayout>> remembered;

    // A rectangle made from a measured size must hold the text, whatever rounding it went through since.
    const int width = CeilToInt(maxWidth);
    if (maxWidth != kInfinity) {
        // A label whose rectangle is animated needs no new layout for each width.
        auto unbroken = Get(font, text, kInfinity, alignment);
        if (unbroken->m_Width <= width) return unbroken;
    }
    if (const auto found = remembered.find({&font, width, alignment, text}); found != remembered.end()) {
        return found->second;
    }
    if (remembered.size() >= kMostRememberedLayouts) remembered.clear();
    auto layout = std::make_shared<const TextLayout>(font, text, width, alignment);
    remembered.emplace(Key{&font, width, alignment, layout->Text()}, layout);
    return layout;
}

TextLayout::TextLayout(const Font& font, std::string_view text, int maxWidth, LineAlignment alignment)
    : m_Font(&font), m_Text(text), m_Alignment(alignment) {
    for (const std::string& paragraph : Split(ReplaceAll(ReplaceAll(text, "\r", ""), "\t", "    "), '\n')) {
        AddParagraph(DecodeUtf8(paragraph), maxWidth);
    }
    m_Width = std::ranges::max(m_Lines, {}, &Line::width).width;
}

void TextLayout::AddParagraph(std::u32string_view letters, int maxWidth) {
    const auto addLine = [this](std::u32string_view line) {
        m_Lines.push_back({std::u32string(line), typesetter::WidthOf(*m_Font, line)});
    };
    if (letters.empty() || typesetter::WidthOf(*m_Font, letters) <= maxWidth) return addLine(letters);
    while (!letters.empty()) {
        const std::size_t length = FirstLineLength(*m_Font, letters, maxWidth);
        addLine(WithoutTrailingSpaces(letters.substr(0, length)));
        letters.remove_prefix(length);
    }
}

std::vector<std::string> TextLayout::Lines() const {
    std::vector<std::string> lines;
    for (const Line& line : m_Lines) lines.push_back(EncodeUtf8(line.letters));
    return lines;
}

Vector2 TextLayout::Size() const {
    return {static_cast<float>(m_Width), m_Font->LineHeight() * static_cast<float>(m_Lines.size())};
}

Image TextLayout::Render() const {
    const auto sideFor = [this](float size) {
        return std::min(RoundToInt(size) + 2 * Overhang(), kLargestRenderedSide);
    };
    Image image(sideFor(Size().x), sideFor(Size().y));
    int baseline = Overhang() + RoundToInt(kBaseline * static_cast<float>(m_Font->Size()));
    for (const Line& line : m_Lines) {
        const int indent = (m_Width - line.width) * static_cast<int>(m_Alignment) / 2;
        typesetter::Draw(*m_Font, line.letters, Overhang() + indent, baseline, image);
        baseline += RoundToInt(m_Font->LineHeight());
    }
    return image;
}

}  // namespace engine
