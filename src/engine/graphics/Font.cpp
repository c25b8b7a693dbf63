#include "engine/graphics/Font.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/graphics/text/TextLayout.h"

namespace engine {
namespace {

constexpr int kDefaultSize = 14;
constexpr int kLargestSize = 512;

}  // namespace

const Font* Font::Get(FontFace face, int size) {
    static std::map<std::pair<FontFace, int>, Font> fonts;
    size = std::clamp(size, 1, kLargestSize);
    return &fonts.try_emplace({face, size}, face, size).first->second;
}

const Font* Font::Default() {
    return Get(FontFace::Reading, kDefaultSize);
}

float Font::LineHeight() const {
    return std::ceil(static_cast<float>(m_Size) * kLineSpacing);
}

Vector2 Font::Measure(std::string_view text) const {
    return TextLayout::Get(*this, text)->Size();
}

}  // namespace engine
