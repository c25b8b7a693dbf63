#pragma once

#include <cstdint>
#include <vector>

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

// From one straight colour to another: the share of the second at the first step, and what each step adds to it.
struct Ramp {
    std::uint32_t from;
    std::uint32_t to;
    float start;
    float step;
};

// A run of pixels on its way to the canvas. It keeps its memory from one run to the next.
class Run {
public:
    // Each begins a new run. Sampling, from step `first` on, blends the four pixels around each place.
    void FillWhite(int count);
    void Sample(const Walk& walk, int first, int count);

    void Tint(const Ramp& ramp, int first);
    void BlendInto(std::uint32_t* canvas, BlendMode blend, std::uint32_t tint = ~0U) const;

private:
    void Begin(int count);

    std::vector<std::uint32_t> m_Pixels;  // With room for a whole last four.
    // Before and from these on, the run is clear, whatever its memory holds.
    int m_InkBegin = 0;
    int m_InkEnd = 0;
};

}  // namespace engine::spans
