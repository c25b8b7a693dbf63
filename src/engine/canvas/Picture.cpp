#include "engine/canvas/Picture.h"

#include <array>

#include "engine/canvas/CanvasRect.h"
#include "engine/graphics/Texture.h"

namespace engine {
namespace {

// One of the three stretches that borders cut a side into: where it lies on the screen, and in the picture.
struct Slice {
    float from, to;
    float sourceFrom, sourceTo;

    Slice Within(float min, float max) const {
        const auto source = [this](float at) { return Lerp(sourceFrom, sourceTo, DivideOr(at - from, to - from, 0)); };
        const float start = std::max(from, min);
        const float end = std::min(to, max);
        return {start, end, start == from ? sourceFrom : source(start), end == to ? sourceTo : source(end)};
    }
};

std::array<Slice, 3> Cut(float from, float to, float before, float after, float scale, float sourceLength) {
    const float first = from + Round(before * scale);
    const float second = std::max(first, to - Round(after * scale));
    const float sourceFirst = before / sourceLength;
    const float sourceSecond = 1 - after / sourceLength;
    return {{{from, first, 0, sourceFirst}, {first, second, sourceFirst, sourceSecond}, {second, to, sourceSecond, 1}}};
}

Rect Fitted(const Rect& box, Vector2 size, PictureFit fit) {
    if (fit == PictureFit::Stretch) return box;
    const auto [smaller, larger] = std::minmax({box.width / size.x, box.height / size.y});
    const Vector2 scaled = size * (fit == PictureFit::Contain ? smaller : larger);
    const Vector2 margin = (box.Size() - scaled) / 2;
    return {box.x + Round(margin.x), box.y + Round(margin.y), Round(scaled.x), Round(scaled.y)};
}

Rect Filled(const Rect& box, FillFrom from, float amount) {
    const Vector2 part{Round(box.width * amount), Round(box.height * amount)};
    switch (from) {
    case FillFrom::Left: return {box.x, box.y, part.x, box.height};
    case FillFrom::Right: return {box.XMax() - part.x, box.y, part.x, box.height};
    case FillFrom::Bottom: return {box.x, box.YMax() - part.y, box.width, part.y};
    case FillFrom::Top: return {box.x, box.y, box.width, part.y};
    case FillFrom::Clockwise: break;
    }
    return box;
}

// A fan from the middle to the rim, with a blade for each eighth of a turn, so that none goes round a corner.
std::vector<ScreenVertex> Sector(const Rect& box, float turns) {
    const auto vertexAt = [&](Vector2 uv) {
        return ScreenVertex{box.Position() + Scale(box.Size(), {uv.x, 1 - uv.y}), uv, Color::White()};
    };
    const auto onRim = [&](float turn) {
        const Vector2 ray{std::sin(2 * kPi * turn), std::cos(2 * kPi * turn)};
        return vertexAt(kCenter + ray / (2 * std::max(std::abs(ray.x), std::abs(ray.y))));
    };
    constexpr float kBlade = 0.125f;
    std::vector<ScreenVertex> corners;
    for (float turn = 0; turn < turns; turn += kBlade) {
        corners.insert(corners.end(), {vertexAt(kCenter), onRim(turn), onRim(std::min(turn + kBlade, turns))});
    }
    return corners;
}

}  // namespace

Picture::Picture(const PictureStyle& style, PictureFit fit) : m_Fit(fit) {
    SetStyle(style);
}

void Picture::SetTexture(const Texture* texture) {
    const Vector2 before = SizeOf(std::exchange(m_Texture, texture));
    if (m_Fit == PictureFit::Contain && before != SizeOf(texture)) InvalidateLayout();
}

void Picture::SetPicture(std::string_view path) {
    SetTexture(path.empty() ? nullptr : Texture::Load(path));
}

void Picture::SetSlices(const PictureStyle& style) {
    SetTexture(style.path.empty() ? Texture::White() : Texture::Load(style.path));
    m_Border = style.border;
}

void Picture::SetStyle(const PictureStyle& style) {
    SetSlices(style);
    color = style.tint;
}

void Picture::SetFit(PictureFit fit) {
    m_Fit = fit;
    InvalidateLayout();
}

Wish Picture::WantedWidth() {
    if (m_Fit != PictureFit::Contain || !m_Texture) return {};
    const Vector2 size = m_Texture->Size();
    const Length height = GetRect().GetPlacement().height.length;
    return {0, height.IsFixed() ? height.units * size.x / size.y : size.x};
}

Wish Picture::WantedHeight(float width) {
    if (m_Fit != PictureFit::Contain || !m_Texture) return {};
    const Vector2 size = m_Texture->Size();
    const bool mayEnlarge = GetRect().GetPlacement().width.length.IsGiven();
    return {0, (mayEnlarge ? width : std::min(width, size.x)) * size.y / size.x};
}

void Picture::Draw(const CanvasPen& pen) {
    if (!m_Texture || fillAmount <= 0) return;
    const Rect box = Fitted(pen.box, m_Texture->Size(), m_Fit);
    if (fillFrom == FillFrom::Clockwise && fillAmount < 1) {
        DrawCommand sector{.color = color, .texture = m_Texture};
        sector.SetTriangles(Sector(box, fillAmount));
        return pen.Draw(std::move(sector));
    }
    DrawSlices(pen, box, Filled(m_Fit == PictureFit::Cover ? pen.box : box, fillFrom, Clamp01(fillAmount)));
}

// Borders that don't fit shrink alike in both directions, so that corners stay round.
void Picture::DrawSlices(const CanvasPen& pen, const Rect& box, const Rect& shown) const {
    const Vector2 size = m_Texture->Size();
    const float scale = std::min({pen.pixelsPerUnit, DivideOr(box.width, m_Border.Total().x, kInfinity),
                                  DivideOr(box.height, m_Border.Total().y, kInfinity)});
    for (const Slice& wholeRow : Cut(box.y, box.YMax(), m_Border.top, m_Border.bottom, scale, size.y)) {
        const Slice row = wholeRow.Within(shown.y, shown.YMax());
        if (row.to <= row.from) continue;
        for (const Slice& wholeColumn : Cut(box.x, box.XMax(), m_Border.left, m_Border.right, scale, size.x)) {
            const Slice column = wholeColumn.Within(shown.x, shown.XMax());
            if (column.to <= column.from) continue;
            pen.Draw({.rect = Rect::Between({column.from, row.from}, {column.to, row.to}),
                      .color = color,
                      .texture = m_Texture,
                      .source =
                          Rect::Between({column.sourceFrom, 1 - row.sourceTo}, {column.sourceTo, 1 - row.sourceFrom})});
        }
    }
}

}  // namespace engine
