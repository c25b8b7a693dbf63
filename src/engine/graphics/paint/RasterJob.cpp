#include "engine/graphics/paint/RasterJob.h"

#include <algorithm>
#include <utility>

#include "engine/graphics/PictureSource.h"
#include "engine/graphics/paint/Pixel.h"

namespace engine {
namespace {

// Each band reads the whole drawing anew, so there are only enough to keep a crew busy, and none of them for long.
int BandCountFor(RasterSize size) {
    constexpr int kSmallestBand = 32'000;
    constexpr int kLargestBand = 1'000'000;
    constexpr int kUsualCount = 4;
    return std::clamp(size.Area() / kSmallestBand, 1, std::max(kUsualCount, size.Area() / kLargestBand));
}

}  // namespace

RasterJob::RasterJob(std::shared_ptr<const PictureSource> source, RasterSize size)
    : m_Source(std::move(source)),
      m_Size(size),
      m_BandCount(m_Source && m_Source->IsVectorArt() ? BandCountFor(size) : 1),
      m_UndoneBands(m_BandCount),
      m_Ready(m_Source ? m_Source->ReadyPixels(size.width, size.height) : nullptr) {}

void RasterJob::DrawNextBand() {
    const int band = m_NextBand++;
    if (band >= m_BandCount) return;
    if (!m_Ready) std::call_once(m_Allocation, [this] { m_Pixels = Image(m_Size.width, m_Size.height); });

    const int top = m_Size.height * band / m_BandCount;
    const int bottom = m_Size.height * (band + 1) / m_BandCount;
    if (m_Source && !m_Ready) m_Source->DrawRows(m_Pixels, top, bottom);
    const Image& pixels = m_Ready ? *m_Ready : std::as_const(m_Pixels);
    const auto isOpaque = [](std::uint32_t value) { return value >= pixel::kOpaque; };
    if (!std::all_of(pixels.Row(top), pixels.Row(bottom), isOpaque)) m_IsOpaque = false;
    m_UndoneBands.count_down();
}

Raster RasterJob::Finish() {
    while (m_NextBand < m_BandCount) DrawNextBand();
    m_UndoneBands.wait();
    return {m_Ready ? m_Ready : std::make_shared<const Image>(std::move(m_Pixels)), m_IsOpaque};
}

}  // namespace engine
