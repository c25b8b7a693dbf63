#pragma once

#include <atomic>
#include <latch>
#include <memory>
#include <mutex>

#include "engine/graphics/paint/Raster.h"

namespace engine {

class PictureSource;

// The making of one raster, in bands that any threads may draw at the same time.
// The bands depend on the size alone, so the pixels are the same on every machine.
// It takes no memory for them until the first band is drawn.
class RasterJob {
public:
    RasterJob(std::shared_ptr<const PictureSource> source, RasterSize size);

    int BandCount() const { return m_BandCount; }
    bool IsDone() const { return m_UndoneBands.try_wait(); }

    // Does nothing when all have been begun.
    void DrawNextBand();
    // Draws what is left, and waits for the bands that others have begun. Only once.
    Raster Finish();

private:
    std::shared_ptr<const PictureSource> m_Source;
    RasterSize m_Size;
    int m_BandCount;
    std::atomic<int> m_NextBand = 0;
    std::latch m_UndoneBands;
    // Where the source has them ready, there is only one band, and nothing is drawn.
    std::shared_ptr<const Image> m_Ready;
    std::once_flag m_Allocation;
    Image m_Pixels;
    std::atomic<bool> m_IsOpaque = true;
};

}  // namespace engine
