/*
 * Turns a text or a key into laid out lines and draws them. The layout asks for the width first,
 * which looks the text up, then for the height, and at last OnLaidOut picks the largest font size
 * that fits the final box. Draw cuts that layout into pieces when it first needs them and keeps
 * them until the layout or the resting zoom changes. Sizes are in canvas units outside and in
 * whole font pixels within.
 */
#include "engine/canvas/Label.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/ITextSource.h"
#include "engine/graphics/text/TextLayout.h"

namespace engine {
namespace {

// A page of licences would be too high for one raster, and most of it is scrolled away.
constexpr std::size_t kLinesOfAPiece = 24;
// In font sizes. What a line has beyond this is air, which may stick out of a box.
constexpr float kInkHeight = 1.1f;

}  // namespace

Vector2 TextStyle::PlaceIn(const Rect& box, Vector2 lines) const {
    // The box has y down and align has y up. For 20 high lines in a box of 100, an align.y of 1
    // gives a margin of 0, and 0 gives 80.
    const Vector2 margin = Scale(box.Size() - lines, {align.x, 1 - align.y});
    return box.Position() + Vector2{Round(margin.x), Round(margin.y)};
}

std::string Label::Text() const {
    if (m_Key.empty()) return m_Text;
    const Canvas* const canvas = GetRect().GetCanvas();
    // An unknown key is shown as it stands, which Faults recognises.
    return canvas && canvas->TextSource() ? canvas->TextSource()->FindText(m_Key).value_or(m_Key) : m_Key;
}

float Label::MinSize() const {
    // Capped, as leastSize may be larger than the text's own size.
    return std::min(MaxSize(), m_BestFit ? m_BestFit->min : std::max(MaxSize() * m_Style.shrinksTo, m_Style.leastSize));
}

float Label::MaxSize() const {
    return m_BestFit ? m_BestFit->max : m_Style.SizeIn(GetRect().GetShape());
}

float Label::UsedSize() {
    GetRect().LayOutNow();
    return m_Layout ? static_cast<float>(m_Layout->GetFont().Size()) / GetRect().PixelsPerUnit() : MaxSize();
}

std::vector<std::string> Label::Lines() {
    GetRect().LayOutNow();
    return m_Layout ? m_Layout->Lines() : std::vector<std::string>();
}

float Label::PreferredWidth() {
    return WantedWidth().wanted;
}

std::vector<std::string> Label::Faults() {
    // Asking for the size brings the layout up to date, so it comes before the look at m_Layout.
    const Vector2 room = GetRect().Size();
    if (!m_Layout || m_Shown.empty()) return {};
    std::vector<std::string> faults;
    if (m_Shown == m_Key) faults.push_back("shows its key " + m_Key);
    if (IsCutOff(*m_Layout, room)) faults.emplace_back("is cut off");
    if (m_Layout->BreaksAWord()) faults.emplace_back("is broken inside a word");
    if (const std::string missing = m_Layout->MissingLetters(); !missing.empty()) {
        faults.push_back("has letters that no font has: " + missing);
    }
    return faults;
}

void Label::SetText(std::string text) {
    // While a key is set m_Text is empty, so an empty text must still get past this to clear the
    // key.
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

void Label::SetBestFit(float min, float max) {
    m_BestFit = {min, max};
    InvalidateLayout();
}

void Label::ResetBestFit() {
    m_BestFit.reset();
    InvalidateLayout();
}

void Label::SetEllipsis(bool ellipsis) {
    m_HasEllipsis = ellipsis;
    InvalidateLayout();
}

void Label::SetRich(bool rich) {
    m_IsRich = rich;
    InvalidateLayout();
}

Wish Label::WantedWidth() {
    // WantedHeight and LayOut read m_Shown, so a new text reaches them only after this has run.
    m_Shown = Text();
    return {0, LayOut(PixelsOf(MaxSize()), kInfinity)->Size().x / GetRect().PixelsPerUnit()};
}

Wish Label::WantedHeight(float width) {
    if (m_Shown.empty()) return {};
    const auto heightOf = [this](const LayoutPtr& layout) { return layout->Size().y / GetRect().PixelsPerUnit(); };
    // A name that shrinks keeps its line, so that the rows of a list stay alike.
    const float wanted =
        heightOf(m_HasEllipsis ? LayOut(PixelsOf(MaxSize()), kInfinity) : LargestThatFits({width, kInfinity}));
    // With a best fit the label can give way down to its height at the smallest size; otherwise
    // both values are the same.
    return {m_BestFit ? heightOf(LayOut(PixelsOf(MinSize()), width)) : wanted, wanted};
}

void Label::OnLaidOut() {
    LayoutPtr layout = LargestThatFits(GetRect().Size());
    // The pieces belong to one layout. If the same one comes back they stay, and nothing is cut
    // anew.
    if (std::exchange(m_Layout, layout) != layout) m_Pieces.clear();
}

void Label::Draw(const CanvasPen& pen) {
    if (!m_Layout || m_Shown.empty()) return;
    // Letters are set anew for a scale that has come to rest. While it changes, those that are there are stretched.
    const float zoom = Round(pen.transform.xAxis.Magnitude() * 1000) / 1000;
    // At rest means the same zoom in two draws running, rounded to thousandths so that tiny
    // differences do not count. A zoom of 0 never does, as m_Zoom is a divisor below.
    const bool isAtRest = std::exchange(m_LastZoom, zoom) == zoom && zoom > 0;
    if (m_Pieces.empty() || (isAtRest && zoom != m_Zoom)) CutIntoPieces(isAtRest ? zoom : 1);

    const float top = m_Style.PlaceIn(pen.box, m_Layout->Size()).y;
    for (const auto& [layout, below, height] : m_Pieces) {
        const Vector2 size = layout->Size() / m_Zoom;
        // Letters set at another zoom may come out slightly higher or lower than the lines they
        // replace, so the difference is split evenly above and below.
        const Vector2 corner{m_Style.PlaceIn(pen.box, size).x, top + below + (height - size.y) / 2};
        CanvasPen unzoomed = pen;
        // The zoom is already in the letters, so it is taken out of the transform: a piece set at
        // zoom 2 is twice as large and is drawn at half scale about its corner.
        if (m_Zoom != 1) unzoomed.transform = pen.transform * Transform2D::Scaling({1 / m_Zoom, 1 / m_Zoom}, corner);
        unzoomed.Draw({.kind = DrawCommand::Kind::Text,
                       .rect = Rect::At(corner, layout->Size()),
                       .color = m_Style.color,
                       .layout = layout});
    }
}

int Label::PixelsOf(float size) const {
    return RoundToInt(size * GetRect().PixelsPerUnit());
}

Label::LayoutPtr Label::LayOut(int fontSize, float width) const {
    const float scale = GetRect().PixelsPerUnit();
    // A <size> shrinks with the words around it.
    const float richScale = DivideOr(static_cast<float>(fontSize), MaxSize(), scale);
    // richScale is the font pixels for one unit of size: a size of 20 shrunk to 30 pixels gives
    // 1.5, even on a canvas with 2 pixels per unit.
    return TextLayout::Get(*Font::Get(m_Style.face, fontSize), m_Shown, width * scale,
                           {.alignment = m_Style.Alignment(),
                            .longLines = m_HasEllipsis ? LongLines::Ellipsis : LongLines::Wrap,
                            .lineSpacing = m_Style.lineSpacing,
                            .richScale = m_IsRich ? richScale : 0});
}

// The least size if none fits.
Label::LayoutPtr Label::LargestThatFits(Vector2 room) const {
    // Between 10 and 20, if 16 is the largest that fits, the sizes tried are 20, 15, 17 and 16.
    // Halving rounds up, so each later try is above least and the range shrinks every time.
    int least = PixelsOf(MinSize());
    int most = PixelsOf(MaxSize());
    // Most texts fit as they are, so the halving begins at the top.
    for (int size = most; least < most; size = (least + most + 1) / 2) {
        // An ellipsis would hide that the text is too wide, so it is measured at full length.
        const LayoutPtr layout = LayOut(size, m_HasEllipsis ? kInfinity : room.x);
        if (layout->BreaksAWord() || IsCutOff(*layout, room)) {
            most = size - 1;
        } else if (size == most) {
            return layout;
        } else {
            least = size;
        }
    }
    // Here the real width applies, so the ellipsis sets in only at the least size.
    return LayOut(least, room.x);
}

bool Label::IsCutOff(const TextLayout& layout, Vector2 room) const {
    const Vector2 excess = layout.Size() - room * GetRect().PixelsPerUnit();
    // With a line spacing of 1.3 and a font of 40 pixels the air is 8 pixels, so the lines may
    // stick out by just under 9.
    const float air = std::max(m_Style.lineSpacing - kInkHeight, 0.0f) * static_cast<float>(layout.GetFont().Size());
    return excess.x >= 1 || excess.y >= 1 + air;
}

void Label::CutIntoPieces(float zoom) {
    m_Zoom = zoom;
    m_Pieces.clear();
    const std::size_t lines = m_Layout->LineCount();
    // A text of 60 lines gives pieces of 24, 24 and 12.
    for (std::size_t first = 0; first < lines; first += kLinesOfAPiece) {
        const std::size_t count = std::min(kLinesOfAPiece, lines - first);
        const bool isAsLaidOut = count == lines && zoom == 1;
        // Top and height are taken from the layout before zooming, so Draw can place the pieces
        // alike at any zoom.
        const float top = m_Layout->LineRect(first).y;
        m_Pieces.push_back(
            {isAsLaidOut ? m_Layout : std::make_shared<TextLayout>(m_Layout->Excerpt(first, count, zoom)), top,
             m_Layout->LineRect(first + count - 1).YMax() - top});
    }
}

}  // namespace engine
