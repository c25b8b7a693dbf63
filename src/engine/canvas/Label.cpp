#include "engine/canvas/Label.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/ITextSource.h"
#include "engine/graphics/text/TextLayout.h"

namespace engine {

std::string Label::Text() const {
    if (m_Key.empty()) return m_Text;
    const Canvas* const canvas = GetRect().GetCanvas();
    return canvas && canvas->TextSource() ? canvas->TextSource()->FindText(m_Key).value_or(m_Key) : m_Key;
}

void Label::SetText(std::string text) {
    if (m_Key.empty() && text == m_Text) return;
    m_Key.clear();
    m_Text = std::move(text);
    InvalidateLayout();
}

void Label::SetKey(std::string key) {
    m_Text.clear();
    m_Key = std::move(key);
    InvalidateLayout();
}

void Label::SetStyle(const TextStyle& style) {
    m_Style = style;
    InvalidateLayout();
}

Wish Label::WantedWidth() {
    return {0, LayOut(kInfinity)->Size().x / GetRect().PixelsPerUnit()};
}

Wish Label::WantedHeight(float width) {
    const float height = LayOut(width)->Size().y / GetRect().PixelsPerUnit();
    return {height, height};
}

void Label::OnLaidOut() {
    m_Layout = LayOut(GetRect().Width());
}

void Label::Draw(const CanvasPen& pen) {
    if (!m_Layout || m_Layout->Text().empty()) return;
    const Vector2 margin = Scale(pen.box.Size() - m_Layout->Size(), {m_Style.align.x, 1 - m_Style.align.y});
    pen.Draw({.kind = DrawCommand::Kind::Text,
              .rect = Rect::At(pen.box.Position() + Vector2{Round(margin.x), Round(margin.y)}, m_Layout->Size()),
              .color = m_Style.color,
              .layout = m_Layout});
}

std::shared_ptr<const TextLayout> Label::LayOut(float width) const {
    const float scale = GetRect().PixelsPerUnit();
    const bool upright = GetRect().GetShape() == Shape::Upright && m_Style.uprightSize > 0;
    const Font& font = *Font::Get(m_Style.face, RoundToInt((upright ? m_Style.uprightSize : m_Style.size) * scale));
    return TextLayout::Get(font, Text(), width * scale, {static_cast<LineAlignment>(RoundToInt(m_Style.align.x * 2))});
}

}  // namespace engine
