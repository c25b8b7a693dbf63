#include "engine/graphics/paint/RasterCache.h"

#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <ranges>
#include <utility>

#include "engine/graphics/PictureSource.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/paint/Pixel.h"
#include "engine/graphics/paint/RasterJob.h"
#include "engine/graphics/text/TextLayout.h"

namespace engine {
namespace {

// A pixel of vector art takes 10 to 60 ns, which a crew shares, and up to 30 more for its fresh memory, which it can't.
constexpr int kPixelsMadeInAFrame = 150'000;
// Of a stand-in that is drawn in haste. Up to this size a picture that has no stand-in is waited for.
constexpr int kSketchPixels = 48'000;
// To read a drawing takes as long as to make this many of its pixels, however small it is shown.
constexpr int kPixelsForReading = 15'000;

// What moves gains little from a larger raster, and passes through many sizes.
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

RasterSize SketchSizeFor(RasterSize size) {
    const float scale = std::sqrt(static_cast<float>(kSketchPixels) / static_cast<float>(size.Area()));
    return RasterSize::Nearest(Vector2{static_cast<float>(size.width), static_cast<float>(size.height)} * scale);
}

// A bitmap is no cheaper to sketch, and the frame of a film would be replaced before it was done.
bool CanWait(const Texture& texture) {
    return texture.Source() && texture.Source()->IsVectorArt();
}

// The heap would keep the hole, and to trim it takes a lock for which the frame's next allocation has to wait.
// A small hole may stay: what a frame makes next finds memory there that is not fresh.
void GiveBackPages(Raster raster) {
    if (raster.Width() * raster.Height() <= kPixelsMadeInAFrame) return;
    static const auto page = static_cast<std::size_t>(sysconf(_SC_PAGESIZE));
    void* pixels = const_cast<std::uint32_t*>(raster.Pixels().Row(0));
    std::size_t bytes = raster.Pixels().Pixels().size_bytes();
    if (!std::align(page, page, pixels, bytes)) return;
    // Or the next small thing in this place would have to wait for a whole large page.
    madvise(pixels, bytes - bytes % page, MADV_NOHUGEPAGE);
    madvise(pixels, bytes - bytes % page, MADV_DONTNEED);
}

}  // namespace

// A panorama is some screens wide.
bool RasterCache::CanBeExact(RasterSize size, RasterSize screen) {
    constexpr int kLargestSide = 16384;
    constexpr int kAreaOnAnyScreen = 5120 * 2880;
    return std::max(size.width, size.height) <= kLargestSide &&
           size.Area() <= std::max(kAreaOnAnyScreen, 4 * screen.Area());
}

// Room for the scene in front and the one before it.
std::size_t RasterCache::BudgetFor(RasterSize screen) {
    constexpr std::size_t kScreens = 6;
    constexpr std::size_t kLeast = std::size_t{24} << 20;
    return std::max(kScreens * static_cast<std::size_t>(screen.Area()) * sizeof(std::uint32_t), kLeast);
}

// --- Choosing

RasterCache::Slot& RasterCache::Exact(const Texture& texture, RasterSize size) {
    if (Slot* found = Find(texture, size)) return Use(*found);
    Slot& slot = Add(SlotsOf(texture), size);
    slot.m_Texture = &texture;
    slot.m_Revision = texture.Revision();
    slot.m_Job = std::make_shared<RasterJob>(texture.Source(), size);
    m_New.push_back(&slot);
    return Use(slot);
}

RasterCache::Slot& RasterCache::Near(const Texture& texture, RasterSize size) {
    // The oldest that serves, so that the choice stays the same when more are made: a part of the screen that is
    // painted anew has to match its surroundings.
    for (const auto& slot : SlotsOf(texture)) {
        if (Serves(slot->m_Size.width, size.width, texture.Width()) &&
            Serves(slot->m_Size.height, size.height, texture.Height()))
            return Use(*slot);
    }
    return Exact(texture, {StepFor(size.width, texture.Width()), StepFor(size.height, texture.Height())});
}

RasterCache::Slot& RasterCache::ExactOnceAtRest(const Texture& texture, RasterSize size) {
    const bool isExactDue = SlotsOf(texture).empty() || Find(texture, size) || HasRested(texture, size);
    return isExactDue ? Exact(texture, size) : Near(texture, size);
}

RasterCache::Slot& RasterCache::Text(const std::shared_ptr<const TextLayout>& layout) {
    Slots& slots = m_Slots[layout.get()];
    if (slots.empty()) {
        Raster raster(layout->Render());
        Slot& slot = Add(slots, {raster.Width(), raster.Height()});
        slot.m_Raster = std::move(raster);
        slot.m_Layout = layout;
        m_NewTextPixels += slot.m_Size.Area();
    }
    return Use(*slots.front());
}

// The frame that first asks has built the screen and laid out its texts, which is work enough.
bool RasterCache::HasTimeFor(const TextLayout& layout) {
    if (m_Slots.contains(&layout)) return true;
    m_DoTextsWait = true;
    return m_HaveTextsWaited && m_NewTextPixels < kPixelsMadeInAFrame;
}

std::optional<std::uint32_t> RasterCache::PlainColorOf(const Texture& texture) {
    constexpr int kLargestSide = 64;
    if (std::max(texture.Width(), texture.Height()) > kLargestSide) return std::nullopt;
    Probe& probe = m_Probes[&texture];
    if (probe.revision != texture.Revision()) {
        const Image image = texture.Pixels();
        const bool isPlain = std::ranges::adjacent_find(image.Pixels(), std::not_equal_to{}) == image.Pixels().end();
        probe = {texture.Revision(), isPlain ? std::optional(pixel::Premultiply(image.Row(0)[0])) : std::nullopt};
    }
    return probe.plainColor;
}

// --- Making

void RasterCache::Need(Slot& slot) {
    if (!slot.IsReady() && std::ranges::count(m_Needed, &slot) == 0) m_Needed.push_back(&slot);
}

void RasterCache::MakeNeeded(Crew& crew, Sharpness sharpness) {
    std::vector<Slot*> due;
    int pixels = 0;
    std::ranges::stable_sort(m_Needed, {}, &Slot::Bytes);
    for (Slot* slot : std::exchange(m_Needed, {})) {
        // What only gets sharper is worth less of the frame.
        const int budget = ReadyStandInFor(*slot) ? kSketchPixels : kPixelsMadeInAFrame;
        const bool fits = !slot->m_IsInBackground && pixels + slot->m_Size.Area() <= budget;
        if (sharpness == Sharpness::OnceAtRest && !fits && CanWait(*slot->m_Texture)) {
            Slot& standIn = StandInFor(*slot);
            slot->m_StandIn = &standIn;
            slot = &standIn;
        }
        if (slot->IsReady()) continue;
        pixels += kPixelsForReading + std::min(slot->m_Size.Area(), kPixelsMadeInAFrame);
        due.push_back(slot);
    }

    // The largest first, so that the crew finishes together.
    std::vector<RasterJob*> bands;
    for (const Slot* slot : due | std::views::reverse) {
        bands.insert(bands.end(), static_cast<std::size_t>(slot->m_Job->BandCount()), slot->m_Job.get());
    }
    crew.Share(static_cast<int>(bands.size()),
               [&](int band) { bands[static_cast<std::size_t>(band)]->DrawNextBand(); });
    for (Slot* slot : due) Finish(*slot);
}

// The largest that is ready, unless a sketch would be better.
RasterCache::Slot* RasterCache::ReadyStandInFor(const Slot& slot) {
    Slot* best = nullptr;
    for (const auto& other : SlotsOf(*slot.m_Texture)) {
        if (other->IsReady() && (!best || other->Bytes() > best->Bytes())) best = other.get();
    }
    return best && best->m_Size.Area() >= std::min(slot.m_Size.Area(), kSketchPixels) / 2 ? best : nullptr;
}

// A small picture is its own sketch.
RasterCache::Slot& RasterCache::StandInFor(Slot& slot) {
    if (Slot* ready = ReadyStandInFor(slot)) return Use(*ready);
    if (slot.m_Size.Area() <= kSketchPixels) return slot;
    return Exact(*slot.m_Texture, SketchSizeFor(slot.m_Size));
}

void RasterCache::Finish(Slot& slot) {
    if (slot.m_Job) slot.m_Raster = std::exchange(slot.m_Job, nullptr)->Finish();
}

void RasterCache::SendToBackground(Slot& slot) {
    slot.m_IsInBackground = true;
    Crew& crew = slot.m_Size.Area() <= kPixelsMadeInAFrame ? m_Errands : m_Background;
    for (int band = 0; band < slot.m_Job->BandCount(); ++band) {
        crew.Post([wanted = std::weak_ptr(slot.m_Job)] {
            if (const auto job = wanted.lock()) job->DrawNextBand();
        });
    }
}

// The background starts only now, so that it takes no core from the painting. Small ones first: they have no stand-in.
void RasterCache::EndFrame(std::size_t budgetBytes) {
    // A large picture behind a fade may not be done when that lifts. Its sketch will be.
    for (Slot* slot : std::vector(m_New)) {
        if (!slot->IsReady() && slot->m_Size.Area() > kPixelsMadeInAFrame && CanWait(*slot->m_Texture))
            StandInFor(*slot);
    }
    std::ranges::stable_sort(m_New, {}, &Slot::Bytes);
    for (Slot* slot : std::exchange(m_New, {})) {
        if (!slot->IsReady()) SendToBackground(*slot);
    }
    std::erase_if(m_Wishes, [this](const Wish& wish) { return wish.lastFrame != m_Frame; });
    // Well below the budget, so that it is not needed again in the next frame.
    if (m_Bytes > budgetBytes) DropLongestUnused(budgetBytes / 4 * 3);
    m_NewTextPixels = 0;
    m_HaveTextsWaited = std::exchange(m_DoTextsWait, false);
    ++m_Frame;
}

// --- Keeping

RasterCache::Slots& RasterCache::SlotsOf(const Texture& texture) {
    Slots& slots = m_Slots[&texture];
    if (!slots.empty() && slots.front()->m_Revision != texture.Revision()) {
        for (const auto& slot : slots) m_Bytes -= slot->Bytes();
        slots.clear();
    }
    return slots;
}

RasterCache::Slot* RasterCache::Find(const Texture& texture, RasterSize size) {
    for (const auto& slot : SlotsOf(texture)) {
        if (slot->m_Size == size) return slot.get();
    }
    return nullptr;
}

RasterCache::Slot& RasterCache::Add(Slots& slots, RasterSize size) {
    Slot& slot = *slots.emplace_back(std::make_unique<Slot>());
    slot.m_Size = size;
    m_Bytes += slot.Bytes();
    ++m_MadeCount;
    return slot;
}

// What the background has done is taken at a frame's first use only, so that the whole frame sees the same.
RasterCache::Slot& RasterCache::Use(Slot& slot) const {
    if (std::exchange(slot.m_LastUsed, m_Frame) != m_Frame && slot.m_Job && slot.m_Job->IsDone()) Finish(slot);
    return slot;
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

// What this frame used stays.
void RasterCache::DropLongestUnused(std::size_t bytesToKeep) {
    std::vector<Slot*> byAge;
    for (const auto& [owner, slots] : m_Slots) {
        for (const auto& slot : slots) byAge.push_back(slot.get());
    }
    std::ranges::sort(byAge, {}, &Slot::m_LastUsed);

    std::int64_t lastDropped = -1;
    const auto dropped = std::make_shared<std::vector<Raster>>();
    for (Slot* slot : byAge) {
        const bool isEnough = m_Bytes <= bytesToKeep && slot->m_LastUsed != lastDropped;
        if (isEnough || slot->m_LastUsed == m_Frame) break;
        lastDropped = slot->m_LastUsed;
        m_Bytes -= slot->Bytes();
        if (slot->m_Raster) dropped->push_back(std::move(*slot->m_Raster));
    }
    for (auto& [owner, slots] : m_Slots) {
        std::erase_if(slots, [lastDropped](const auto& slot) { return slot->m_LastUsed <= lastDropped; });
    }
    std::erase_if(m_Slots, [](const auto& owned) { return owned.second.empty(); });
    if (dropped->empty()) return;
    // Giving memory back takes milliseconds.
    m_Background.Post([dropped] {
        for (Raster& raster : *dropped) GiveBackPages(std::move(raster));
    });
}

}  // namespace engine
