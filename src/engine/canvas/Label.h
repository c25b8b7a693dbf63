#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/canvas/Widget.h"
#include "engine/core/Color.h"
#include "engine/graphics/Font.h"

namespace engine {

class TextLayout;
enum class LineAlignment;

// The look of a text. Sizes are canvas units.
struct TextStyle {
    FontFace face = FontFace::Reading;
    float size = 20;
    float uprightSize = 0;  // 0: the same.
    Color color = Color::Black();
    // Where the lines gather in the rectangle.
    Vector2 align = kCenter;
    float lineSpacing = Font::kLineSpacing;
    // The share of its size to which it shrinks before it is cut off or a word is broken, but never below `leastSize`.
    float shrinksTo = 1;
    float leastSize = 0;

    constexpr float SizeIn(Shape shape) const {
        return shape == Shape::Upright && uprightSize > 0 ? uprightSize : size;
    }
    LineAlignment Alignment() const { return static_cast<LineAlignment>(RoundToInt(align.x * 2)); }
    // The corner of lines of this size in a box with y down, on whole pixels from the box's own.
    Vector2 PlaceIn(const Rect& box, Vector2 lines) const;
};

// A text on a canvas, set at its size in device pixels. It wraps, and asks for the height that this takes: none when
// it is empty. Where it gets less, it takes the largest of its sizes that fits.
// The pointer goes through it.
class Label : public Widget {
public:
    using WithoutFrameHooks = Label;

    explicit Label(const TextStyle& style = {}) : m_Style(style) {}

    // With its tags, if it is rich. A key that the canvas's text source doesn't know shows as it is.
    std::string Text() const;
    const std::string& Key() const { return m_Key; }
    const TextStyle& Style() const { return m_Style; }
    // The least and the greatest size that it may take.
    float MinSize() const;
    float MaxSize() const;

    // What the layout made of it.
    float UsedSize();
    std::vector<std::string> Lines();
    // As one line at its greatest size.
    float PreferredWidth();
    // What a reader would stumble over, each in a few words: "is cut off".
    std::vector<std::string> Faults();

    // Each of these two replaces what the other has set.
    void SetText(std::string text);
    void SetKey(std::string key);
    void SetStyle(const TextStyle& style);
    void SetColor(Color color) { m_Style.color = color; }
    // These sizes in the place of its style's. It then makes do with the height of the least.
    void SetBestFit(float min, float max);
    // Its style's again.
    void ResetBestFit();
    // It doesn't wrap, but ends in "…" where shrinking is not enough.
    void SetEllipsis(bool ellipsis);
    // It knows <b> and <size=N>. Pass what a user or a server wrote through EscapeRichText.
    void SetRich(bool rich);

    Wish WantedWidth() override;
    Wish WantedHeight(float width) override;
    void OnLaidOut() override;
    void Draw(const CanvasPen& pen) override;

private:
    using LayoutPtr = std::shared_ptr<const TextLayout>;

    struct Sizes {
        float min;
        float max;
    };
    // Some of the lines, as they are drawn, and the room that they have in the whole.
    struct Piece {
        LayoutPtr layout;
        float top;
        float height;
    };

    int PixelsOf(float size) const;
    LayoutPtr LayOut(int fontSize, float width) const;
    LayoutPtr LargestThatFits(Vector2 room) const;
    bool IsCutOff(const TextLayout& layout, Vector2 room) const;
    void CutIntoPieces(float zoom);

    TextStyle m_Style;
    std::string m_Text;
    std::string m_Key;
    std::optional<Sizes> m_BestFit;
    bool m_HasEllipsis = false;
    bool m_IsRich = false;

    // Of the last layout.
    std::string m_Shown;
    LayoutPtr m_Layout;
    std::vector<Piece> m_Pieces;
    // The scale of its object that the pieces are set for, and the one of the last frame.
    float m_Zoom = 1;
    float m_LastZoom = 1;
};

}  // namespace engine
