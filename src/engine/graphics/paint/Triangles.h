#pragma once

#include "engine/graphics/DrawList.h"
#include "engine/graphics/paint/Raster.h"

namespace engine {

// Paints a mesh, blending colours and picture places across each triangle. Without a picture it is plain.
// Triangles that share an edge never both paint a pixel, so a translucent ribbon shows no seams.
void PaintTriangles(const DrawCommand& mesh, const Raster* picture, Image& canvas, const PixelBox& area);

}  // namespace engine
