#include "engine/graphics/paint/RasterCache.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/graphics/Texture.h"
#include "engine/graphics/text/TextLayout.h"

namespace engine {
namespace {

constexpr int kLargestExactSide = 8192;
constexpr int kLargestExactArea = 5120 * 2880;

// Larger rasters take so long to make that an animation would stutter.
float LargestNearSide(int nominal) {
    return static_cast<float>(std::clamp(nominal, 1024, 4096));
}

// The next size up on a ladder of two steps to a doubling that starts from the nominal size.
int StepFor(int wanted, int nominal) {
    const float steps = std::ceil(2 * std::log2(static_cast<float>(wanted) / static_cast<float>(nominal)) - 0.01f);
    return std::max(1,
                    RoundToInt(std::min(static_cast<float>(nominal) * std::exp2(steps / 2), LargestNearSide(nominal))));
}

// Shown at less than half its size a raster flickers; blown up it blurs.
bool Serves(int side, int wanted, int nominal) {
    const float enough = 0.9f * std::min(static_cast<float>(wanted), LargestNearSide(nominal));
    return static_cast<float>(side) >= enough && side <= 2 * wanted;
}

}  // namespace

RasterSize RasterSize::Nearest(Vector2 size) {
    constexpr int kLargest = 1 << 20;
    return {std::clamp(RoundToInt(size.x), 1, kLargest), std::clamp(RoundToInt(size.y), 1, kLargest)};
}

bool RasterCache::CanBeExact(RasterSize size) {
    return std::max(size.width, size.height) <= kLargestExactSide && size.width * size.height <= kLargestExactArea;
}

const Raster& RasterCache::Exact(const Texture& texture, RasterSize size) {
    if (Entry* found = Find(texture, size)) return Use(*found);
    Entry& made = Add(EntriesOf(texture), texture.Pixels(size.width, size.height));
    made.revision = texture.Revision();
    return Use(made);
}

const Raster& RasterCache::Near(const Texture& texture, RasterSize size) {
    // The oldest that serves, so that the choice stays the same when more are made: a part of the screen that is
    // painted anew has to match its surroundings.
    for (const auto& entry : EntriesOf(texture)) {
        if (Serves(entry->raster.Width(), size.width, texture.Width()) &&
            Serves(entry->raster.Height(), size.height, texture.Height()))
            return Use(*entry);
    }
    return Exact(texture, {StepFor(size.width, texture.Width()), StepFor(size.height, texture.Height())});
}

const Raster& RasterCache::ExactOnceAtRest(const Texture& texture, RasterSize size) {
    const bool isExactDue = EntriesOf(texture).empty() || Find(texture, size) || HasRested(texture, size);
    return isExactDue ? Exact(texture, size) : Near(texture, size);
}

const Raster& RasterCache::Text(const std::shared_ptr<const TextLayout>& layout) {
    Entries& entries = m_Entries[layout.get()];
    if (entries.empty()) Add(entries, layout->Render()).layout = layout;
    return Use(*entries.front());
}

void RasterCache::EndFrame() {
    std::erase_if(m_Wishes, [this](const Wish& wish) { return wish.lastFrame != m_Frame; });
    if (m_Bytes > m_BudgetBytes) DropLongestUnused();
    ++m_Frame;
}

RasterCache::Entries& RasterCache::EntriesOf(const Texture& texture) {
    Entries& entries = m_Entries[&texture];
    if (!entries.empty() && entries.front()->revision != texture.Revision()) {
        for (const auto& entry : entries) m_Bytes -= entry->raster.Bytes();
        entries.clear();
    }
    return entries;
}

RasterCache::Entry* RasterCache::Find(const Texture& texture, RasterSize size) {
    for (const auto& entry : EntriesOf(texture)) {
        if (entry->raster.Width() == size.width && entry->raster.Height() == size.height) return entry.get();
    }
    return nullptr;
}

RasterCache::Entry& RasterCache::Add(Entries& entries, Image pixels) {
    Entry& entry = *entries.emplace_back(std::make_unique<Entry>(Raster(std::move(pixels)), m_Frame));
    m_Bytes += entry.raster.Bytes();
    ++m_MadeCount;
    return entry;
}

const Raster& RasterCache::Use(Entry& entry) const {
    entry.lastUsed = m_Frame;
    return entry.raster;
}

bool RasterCache::HasRested(const Texture& texture, RasterSize size) {
    for (Wish& wish : m_Wishes) {
        if (wish.texture != &texture || wish.size != size) continue;
        wish.lastFrame = m_Frame;
        return m_Frame - wish.firstFrame >= kFramesUntilAtRest;
    }
    m_Wishes.push_back({&texture, size, m_Frame, m_Frame});
    return false;
}

// Goes well below the budget, so that it is not needed again in the next frame. What this frame used stays.
void RasterCache::DropLongestUnused() {
    std::vector<const Entry*> byAge;
    for (const auto& [owner, entries] : m_Entries) {
        for (const auto& entry : entries) byAge.push_back(entry.get());
    }
    std::ranges::sort(byAge, {}, &Entry::lastUsed);

    std::int64_t lastDropped = -1;
    for (const Entry* entry : byAge) {
        const bool isEnough = m_Bytes <= m_BudgetBytes / 4 * 3 && entry->lastUsed != lastDropped;
        if (isEnough || entry->lastUsed == m_Frame) break;
        lastDropped = entry->lastUsed;
        m_Bytes -= entry->raster.Bytes();
    }
    for (auto& [owner, entries] : m_Entries) {
        std::erase_if(entries, [lastDropped](const auto& entry) { return entry->lastUsed <= lastDropped; });
    }
    std::erase_if(m_Entries, [](const auto& owned) { return owned.second.empty(); });
}

}  // namespace engine
