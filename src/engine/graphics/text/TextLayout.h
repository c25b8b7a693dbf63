#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/Image.h"

namespace engine {

enum class LineAlignment { Left, Center, Right };

// A text broken into lines for one font and one width.
// Lines break at spaces, after hyphens and between East Asian letters; inside a word only if it cannot fit.
// Layouts are remembered, so asking for the same one every frame is cheap and gives the same object.
class TextLayout {
public:
    static std::shared_ptr<const TextLayout> Get(const Font& font, std::string_view text, float maxWidth = kInfinity,
                                                 LineAlignment alignment = LineAlignment::Left);

    TextLayout(const Font& font, std::string_view text, int maxWidth, LineAlignment alignment);

    const Font& GetFont() const { return *m_Font; }
    const std::string& Text() const { return m_Text; }
    std::vector<std::string> Lines() const;
    Vector2 Size() const;
    // Accents and tails may reach this far beyond the size.
    int Overhang() const { return m_Font->Size() / 4 + 1; }
    // In white, with a margin of the overhang on every side.
    Image Render() const;

private:
    struct Line {
        std::u32string letters;
        int width;
    };

    void AddParagraph(std::u32string_view letters, int maxWidth);

    const Font* m_Font;
    std::string m_Text;
    LineAlignment m_Alignment;
    std::vector<Line> m_Lines;
    int m_Width = 0;
};

}  // namespace engine
