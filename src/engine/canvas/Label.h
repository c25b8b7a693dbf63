#pragma once

#include <memory>
#include <string>

#include "engine/canvas/Widget.h"
#include "engine/core/Color.h"
#include "engine/graphics/Font.h"

namespace engine {

class TextLayout;

// The look of a text. Sizes are canvas units.
struct TextStyle {
    FontFace face = FontFace::Reading;
    float size = 20;
    float uprightSize = 0;  // 0: the same.
    Color color = Color::Black();
    // Where the lines gather in the rectangle.
    Vector2 align = kCenter;
};

// A text on a canvas, set at its size in device pixels. It wraps, and asks for the height that this takes.
// The pointer goes through it.
class Label : public Widget {
public:
    explicit Label(const TextStyle& style = {}) : m_Style(style) {}

    // What it shows. A key that the canvas's text source doesn't know shows as it is.
    std::string Text() const;
    const std::string& Key() const { return m_Key; }
    const TextStyle& Style() const { return m_Style; }

    // Each of these two replaces what the other has set.
    void SetText(std::string text);
    void SetKey(std::string key);
    void SetStyle(const TextStyle& style);
    void SetColor(Color color) { m_Style.color = color; }

    Wish WantedWidth() override;
    Wish WantedHeight(float width) override;
    void OnLaidOut() override;
    void Draw(const CanvasPen& pen) override;

private:
    std::shared_ptr<const TextLayout> LayOut(float width) const;

    TextStyle m_Style;
    std::string m_Text;
    std::string m_Key;
    std::shared_ptr<const TextLayout> m_Layout;
};

}  // namespace engine
