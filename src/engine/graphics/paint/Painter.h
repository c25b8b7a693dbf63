#pragma once

#include <vector>

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/paint/RasterCache.h"
#include "engine/graphics/paint/Sprite.h"

namespace engine {

// Turns draw lists into pixels, on the processor, so that the game looks the same on every machine.
// It keeps its canvas and the list it painted last, and paints only where the next list differs:
// a still screen costs one comparison, a dragged card its own few pixels.
class Painter {
public:
    const Image& Canvas() const { return m_Canvas; }
    const RasterCache& Rasters() const { return m_Rasters; }

    // Brings the canvas up to date and answers the areas that it painted.
    std::vector<PixelBox> Paint(const DrawList& list, RasterSize size, Sharpness sharpness = Sharpness::OnceAtRest);

private:
    std::vector<PixelBox> AreasToPaint(const DrawList& list, RasterSize size);
    void PaintArea(const DrawList& list, const PixelBox& area, Sharpness sharpness);
    void PaintMesh(const DrawCommand& mesh, const PixelBox& area);

    Image m_Canvas;
    DrawList m_Painted;
    std::vector<PixelBox> m_Provisional;  // Where a picture still waits for its exact raster.
    RasterCache m_Rasters;
};

}  // namespace engine
