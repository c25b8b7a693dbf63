#pragma once

#include <cstdint>
#include <optional>

#include "engine/graphics/DrawList.h"
#include "engine/graphics/paint/RasterCache.h"

namespace engine {

// A picture or a text of a draw list, matched with its raster and ready to be painted.
// Upright ones are moved to whole pixels, so that they are copied one to one; turned ones get smooth edges.
// It lives within one frame, and the command must outlive it. Once it has its rasters, any threads may paint it.
class Sprite {
public:
    Sprite(const DrawCommand& command, RasterCache& rasters, Sharpness sharpness, RasterSize screen);

    // Whether nothing behind it shows anywhere in the area.
    bool Hides(const PixelBox& area) const;
    // Whether it is one colour that lets little through anywhere in the area, as a fade does at its darkest.
    bool Veils(const PixelBox& area) const;
    // Whether its rasters are there already.
    bool IsReady() const { return (!m_Slot || m_Slot->IsReady()) && (!m_MaskSlot || m_MaskSlot->IsReady()); }
    // Painted from a stand-in: worth painting again. Known once it has its rasters.
    bool IsProvisional() const { return m_IsProvisional; }

    // Before the cache makes what is needed, and after.
    void NeedRasters(RasterCache& rasters) const;
    void TakeRasters();
    void Paint(Image& canvas, const PixelBox& area) const;

private:
    void PlaceUpright(bool isWhole);
    void ChooseRaster(RasterCache& rasters, Sharpness sharpness, RasterSize screen);
    void MapToRaster();
    // Of one colour, and so without a raster.
    bool IsPlain() const { return m_PlainColor.has_value(); }
    bool IsOnlyTurned() const { return !m_IsUpright && !m_Repeats && !IsMasked(); }
    bool Covers(const PixelBox& area) const;
    bool IsMasked() const { return m_Command->maskTexture || m_Command->clearSpot; }
    PixelBox CoveredPartOf(const PixelBox& band) const;
    void PaintPlain(Image& canvas, const PixelBox& box) const;
    void PaintTurned(Image& canvas, const PixelBox& band) const;
    Image MirroredPart(const PixelBox& band) const;
    void PaintBand(Image& canvas, const PixelBox& band) const;
    void ApplyMask(Image& scratch, const PixelBox& band, Vector2 screenSize) const;

    const DrawCommand* m_Command;
    Transform2D m_UnitToScreen;  // From the unit square, whose origin shows the top left of the source part.
    Rect m_Source;               // In fractions, from the top.
    bool m_IsUpright;
    PixelBox m_Box;
    std::optional<std::uint32_t> m_PlainColor;
    RasterCache::Slot* m_Slot = nullptr;
    RasterCache::Slot* m_MaskSlot = nullptr;
    const Raster* m_Raster = nullptr;
    const Raster* m_Mask = nullptr;
    PixelBox m_RasterPart;
    Transform2D m_BoxToRaster;  // From the corner of the box: far from the origin, fixed-point numbers would overflow.
    bool m_Repeats = false;
    bool m_IsProvisional = false;
};

}  // namespace engine
