#include "engine/graphics/text/RichText.h"

#include <algorithm>

#include "engine/core/Strings.h"
#include "engine/graphics/text/Utf8.h"

namespace engine {
namespace {

// The tags that are open at some place of a text.
class OpenTags {
public:
    OpenTags(const Font& font, float pixelsPerUnit)
        : m_Face(font.Face()), m_Sizes{font.Size()}, m_PixelsPerUnit(pixelsPerUnit) {}

    // The title face is bold by itself.
    const Font& CurrentFont() const {
        return *Font::Get(m_Bolds > 0 && m_Face != FontFace::Title ? FontFace::ReadingBold : m_Face, m_Sizes.back());
    }

    // False for what is no tag of ours, and for one that closes nothing.
    bool Take(std::string_view tag) {
        constexpr std::string_view kSize = "size=";
        if (tag == "b") {
            ++m_Bolds;
        } else if (tag == "/b" && m_Bolds > 0) {
            --m_Bolds;
        } else if (tag == "/size" && m_Sizes.size() > 1) {
            m_Sizes.pop_back();
        } else if (const auto size = tag.starts_with(kSize) ? ParseFloat(tag.substr(kSize.size())) : std::nullopt) {
            m_Sizes.push_back(RoundToInt(*size * m_PixelsPerUnit));
        } else {
            return false;
        }
        return true;
    }

private:
    FontFace m_Face;
    std::vector<int> m_Sizes;
    float m_PixelsPerUnit;
    int m_Bolds = 0;
};

std::string Unescaped(std::string_view text) {
    return ReplaceAll(ReplaceAll(text, "&lt;", "<"), "&amp;", "&");
}

}  // namespace

void StyledText::Append(std::string_view text, const Font& font) {
    letters += DecodeUtf8(text);
    fonts.resize(letters.size(), &font);
}

StyledText ParseRichText(std::string_view markup, const Font& font, float pixelsPerUnit) {
    StyledText styled;
    OpenTags tags(font, pixelsPerUnit);
    while (!markup.empty()) {
        const std::size_t end = markup.starts_with('<') ? markup.find('>') : markup.npos;
        if (end != markup.npos && tags.Take(markup.substr(1, end - 1))) {
            markup.remove_prefix(end + 1);
        } else {
            const std::string_view words = markup.substr(0, markup.find('<', 1));
            styled.Append(Unescaped(words), tags.CurrentFont());
            markup.remove_prefix(words.size());
        }
    }
    return styled;
}

std::string EscapeRichText(std::string_view text) {
    return ReplaceAll(ReplaceAll(text, "&", "&amp;"), "<", "&lt;");
}

}  // namespace engine
