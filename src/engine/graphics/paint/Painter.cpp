#include "engine/graphics/paint/Painter.h"

#include <algorithm>
#include <optional>
#include <span>
#include <utility>

#include "engine/graphics/Texture.h"
#include "engine/graphics/paint/Pixel.h"
#include "engine/graphics/paint/Triangles.h"
#include "engine/graphics/text/TextLayout.h"

namespace engine {
namespace {

// Each area walks the whole list, so beyond this many, one large area is faster.
constexpr std::size_t kMostAreas = 24;
// Mesh pictures are made for a screen of this size.
constexpr Vector2 kDesignScreen{1024, 768};

// No pixel outside this is touched by the command.
PixelBox ReachOf(const DrawCommand& command) {
    constexpr float kSnappingAndSmoothing = 2;
    if (!(command.color.a > 0)) return {};
    const Rect rect =
        command.layout ? command.rect.Grown(static_cast<float>(command.layout->Overhang())) : command.rect;
    const PixelBox reach = PixelBox::Covering(command.transform.Apply(rect).Grown(kSnappingAndSmoothing));
    return command.clip ? reach.Intersection(PixelBox::Nearest(*command.clip)) : reach;
}

// Keeps the areas apart, by joining those that overlap.
void AddArea(std::vector<PixelBox>& areas, PixelBox area) {
    if (area.IsEmpty()) return;
    const auto mustJoin = [&](const PixelBox& other) {
        return areas.size() >= kMostAreas || !other.Intersection(area).IsEmpty();
    };
    for (auto other = areas.begin(); (other = std::ranges::find_if(areas, mustJoin)) != areas.end();) {
        area = area.Hull(*other);
        areas.erase(other);
    }
    areas.push_back(area);
}

// Calls `changed` for all commands outside a sequence that both lists share in the same order.
template <class Changed>
void ForEachDifference(std::span<const DrawCommand> before, std::span<const DrawCommand> after, Changed changed) {
    while (!before.empty() || !after.empty()) {
        const bool isSame = !before.empty() && !after.empty() && before.front() == after.front();
        // Where they differ, the longer list is taken to hold something that the other lacks.
        const bool stepBefore = isSame || before.size() >= after.size();
        const bool stepAfter = isSame || after.size() >= before.size();
        for (auto [list, steps] : {std::pair{&before, stepBefore}, std::pair{&after, stepAfter}}) {
            if (!steps) continue;
            if (!isSame) changed(list->front());
            *list = list->subspan(1);
        }
    }
}

}  // namespace

std::vector<PixelBox> Painter::Paint(const DrawList& list, RasterSize size, Sharpness sharpness) {
    const std::vector<PixelBox> areas = AreasToPaint(list, size);
    for (const PixelBox& area : areas) PaintArea(list, area, sharpness);
    if (!areas.empty()) m_Painted = list;
    m_Rasters.EndFrame();
    return areas;
}

std::vector<PixelBox> Painter::AreasToPaint(const DrawList& list, RasterSize size) {
    std::vector<PixelBox> areas = std::exchange(m_Provisional, {});
    const PixelBox whole{0, 0, size.width, size.height};
    if (whole != PixelBox::Of(m_Canvas)) {
        m_Canvas = Image(size.width, size.height);
        return {whole};
    }
    if (list.background != m_Painted.background) return {whole};

    std::span<const DrawCommand> before = m_Painted.commands;
    std::span<const DrawCommand> after = list.commands;
    while (!before.empty() && !after.empty() && before.back() == after.back()) {
        before = before.first(before.size() - 1);
        after = after.first(after.size() - 1);
    }
    ForEachDifference(before, after,
                      [&](const DrawCommand& command) { AddArea(areas, ReachOf(command).Intersection(whole)); });
    return areas;
}

void Painter::PaintArea(const DrawList& list, const PixelBox& area, Sharpness sharpness) {
    struct Layer {
        const DrawCommand* command;
        PixelBox area;
        std::optional<Sprite> sprite{};
    };

    // From the front, to stop at the first picture that hides the rest.
    std::vector<Layer> layers;
    bool isCovered = false;
    for (auto command = list.commands.rbegin(); command != list.commands.rend() && !isCovered; ++command) {
        const PixelBox reach = ReachOf(*command).Intersection(area);
        if (reach.IsEmpty()) continue;
        Layer& layer = layers.emplace_back(&*command, reach);
        if (command->kind == DrawCommand::Kind::Mesh) continue;
        layer.sprite.emplace(*command, m_Rasters, sharpness, RasterSize{m_Canvas.Width(), m_Canvas.Height()});
        if (layer.sprite->IsProvisional()) AddArea(m_Provisional, reach);
        isCovered = layer.sprite->Hides(area);
    }

    for (int y = area.top; y < area.bottom && !isCovered; ++y) {
        std::fill_n(m_Canvas.Row(y) + area.left, area.Width(), pixel::Pack(list.background) | pixel::kOpaque);
    }
    for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
        if (layer->sprite) {
            layer->sprite->Paint(m_Canvas, layer->area);
        } else {
            PaintMesh(*layer->command, layer->area);
        }
    }
}

void Painter::PaintMesh(const DrawCommand& mesh, const PixelBox& area) {
    const Vector2 screen = PixelBox::Of(m_Canvas).ToRect().Size();
    const Vector2 zoom{screen.x / kDesignScreen.x, screen.y / kDesignScreen.y};
    const Raster* picture =
        mesh.texture ? &m_Rasters.Near(*mesh.texture, RasterSize::Nearest(Scale(mesh.texture->Size(), zoom))) : nullptr;
    PaintTriangles(mesh, picture, m_Canvas, area);
}

}  // namespace engine
