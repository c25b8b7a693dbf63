#pragma once

#include <cstdint>
#include <span>

#include "engine/graphics/Material.h"
#include "engine/graphics/paint/Raster.h"

// Runs of premultiplied pixels within one row, worked on four at a time. Turned pictures and meshes are made of them.
// All is reckoned in whole numbers, so a pixel comes out the same wherever its run was cut.
namespace engine::spans {

// What lies beside the part of a raster that is sampled.
enum class Outside { Nothing, Repetition };

// A straight walk over a part of a raster, in pixels from that part's corner.
struct Walk {
    const Raster& raster;
    PixelBox part;
    Outside outside;
    Vector2 start;
    Vector2 step;
};

// Blends the four pixels around each place of the walk, from step `first` on.
void Sample(const Walk& walk, int first, std::span<std::uint32_t> samples);
void Tint(std::span<std::uint32_t> pixels, std::uint32_t tint);
void Tint(std::span<std::uint32_t> pixels, const std::uint32_t* tints);
void Blend(std::span<const std::uint32_t> pixels, BlendMode blend, std::uint32_t* canvas);

}  // namespace engine::spans
