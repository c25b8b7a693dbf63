#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/graphics/paint/Raster.h"

namespace engine {

class TextLayout;
class Texture;

struct RasterSize {
    int width = 1;
    int height = 1;

    // At least one pixel.
    static RasterSize Nearest(Vector2 size);
    bool operator==(const RasterSize&) const = default;
};

// Keeps the rasters of pictures and texts, so that none is made twice.
// A picture whose size keeps changing makes do with a few sizes a step apart, and gets its exact one once it rests.
// Over its budget it drops what has gone unused the longest. What it hands out is valid until the frame ends.
class RasterCache {
public:
    static constexpr std::size_t kDefaultBudgetBytes = std::size_t{192} << 20;
    static constexpr int kFramesUntilAtRest = 6;

    explicit RasterCache(std::size_t budgetBytes = kDefaultBudgetBytes) : m_BudgetBytes(budgetBytes) {}

    // How many rasters it has made so far.
    int MadeCount() const { return m_MadeCount; }
    std::size_t Bytes() const { return m_Bytes; }
    // Whether a size is small enough ever to be rastered exactly.
    static bool CanBeExact(RasterSize size);

    const Raster& Exact(const Texture& texture, RasterSize size);
    // For what is smoothed anyway, because it is turned or only a part is drawn.
    const Raster& Near(const Texture& texture, RasterSize size);
    // The exact size for a picture that is new or has been asked for in that size for some frames, else a near one.
    const Raster& ExactOnceAtRest(const Texture& texture, RasterSize size);
    const Raster& Text(const std::shared_ptr<const TextLayout>& layout);
    void EndFrame();

private:
    struct Entry {
        Raster raster;
        std::int64_t lastUsed;
        std::shared_ptr<const TextLayout> layout{};  // Held so that no other text can get its address.
        int revision = 0;                            // Of the texture.
    };
    struct Wish {
        const Texture* texture;
        RasterSize size;
        std::int64_t firstFrame;
        std::int64_t lastFrame;
    };
    using Entries = std::vector<std::unique_ptr<Entry>>;

    // Drops those that show pixels which have been replaced since.
    Entries& EntriesOf(const Texture& texture);
    Entry* Find(const Texture& texture, RasterSize size);
    Entry& Add(Entries& entries, Image pixels);
    const Raster& Use(Entry& entry) const;
    bool HasRested(const Texture& texture, RasterSize size);
    void DropLongestUnused();

    std::unordered_map<const void*, Entries> m_Entries;  // By texture or layout.
    std::vector<Wish> m_Wishes;
    std::size_t m_BudgetBytes;
    std::size_t m_Bytes = 0;
    std::int64_t m_Frame = 0;
    int m_MadeCount = 0;
};

}  // namespace engine
