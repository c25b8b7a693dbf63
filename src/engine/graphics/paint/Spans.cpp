#include "engine/graphics/paint/Spans.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <limits>
#include <utility>

#include "engine/graphics/paint/Pixel.h"

namespace engine::spans {
namespace {

// The compiler maps these to the vector registers of whatever processor it builds for.
using Four = std::uint32_t __attribute__((vector_size(16)));
using TwoPairs = std::uint64_t __attribute__((vector_size(16)));
// Every other channel of four pixels, each with room for a product.
using Channels = std::uint16_t __attribute__((vector_size(16)));

Channels Even(Four pixels) {
    return Channels(pixels) & 0xff;
}

Channels Odd(Four pixels) {
    return Channels(pixels) >> 8;
}

Four Joined(Channels even, Channels odd) {
    return Four(even | odd << 8);
}

// One number for each pixel, given to both its channels.
Channels Spread(Four numbers) {
    return Channels(numbers | numbers << 16);
}

// From `from` at weight 0 to `to` at weight 256.
Channels Mix(Channels from, Channels to, Channels weight) {
    return ((from << 8) + (to - from) * weight) >> 8;
}

// a * b / 255, rounded.
Channels Product(Channels a, Channels b) {
    const Channels product = a * b + 128;
    return (product + (product >> 8)) >> 8;
}

Channels Sum(Channels a, Channels b) {
    const Channels sum = a + b;
    return (sum | -(sum >> 8)) & 0xff;
}

Four Tinted(Four pixels, Four tints) {
    return Joined(Product(Even(pixels), Even(tints)), Product(Odd(pixels), Odd(tints)));
}

bool IsClear(Four pixels) {
    return (TwoPairs(pixels)[0] | TwoPairs(pixels)[1]) == 0;
}

Four Load(const std::uint32_t* from) {
    Four pixels;
    std::memcpy(&pixels, from, sizeof pixels);
    return pixels;
}

void Store(Four pixels, std::uint32_t* to) {
    std::memcpy(to, &pixels, sizeof pixels);
}

[[gnu::always_inline]] inline Four Blended(Four top, Four bottom, BlendMode blend) {
    if (blend == BlendMode::Additive) return Joined(Sum(Even(top), Even(bottom)), Sum(Odd(top), Odd(bottom)));
    const Channels rest = Spread(~top >> 24);
    return top + Joined(Product(Even(bottom), rest), Product(Odd(bottom), rest));
}

// In 65536ths of a pixel, from the middle of the first one.
struct Place {
    std::int64_t x;
    std::int64_t y;

    static Place Of(Vector2 pixels) {
        const auto fixed = [](float value) {
            constexpr float kFarthest = 1 << 24;
            return std::abs(value) < kFarthest ? static_cast<std::int64_t>(value * 65536.0) : 0;
        };
        return {fixed(pixels.x), fixed(pixels.y)};
    }
    Place After(std::int64_t steps, Place step) const { return {x + steps * step.x, y + steps * step.y}; }
};

// The pixels around four places.
struct Corners {
    Four upperLeft, upperRight, lowerLeft, lowerRight;
};

struct Source {
    const std::uint32_t* first;
    std::int64_t stride;
    std::int64_t width;
    std::int64_t height;
    Outside outside;

    bool IsWellInside(Place place) const {
        return place.x >= 0 && place.y >= 0 && place.x >> 16 < width - 1 && place.y >> 16 < height - 1;
    }

    // How many fours of places, up to `most`, have all the pixels around them in the raster.
    int FoursInside(Place place, Place step, int most) const {
        if (!IsWellInside(place)) return 0;
        if (IsWellInside(place.After(4 * most - 1, step))) return most;
        const auto stepsWithin = [](std::int64_t at, std::int64_t by, std::int64_t size) {
            return by > 0 ? (((size - 1) << 16) - 1 - at) / by : by < 0 ? at / -by : std::numeric_limits<int>::max();
        };
        return static_cast<int>(
            (std::min(stepsWithin(place.x, step.x, width), stepsWithin(place.y, step.y, height)) + 1) / 4);
    }

    // Into the raster itself, whose edge lies half a pixel before the first middle.
    Place Wrapped(Place place) const {
        const auto wrap = [](std::int64_t at, std::int64_t size) {
            constexpr std::int64_t kHalf = 1 << 15;
            return at >= -kHalf && at < size - kHalf ? at : ((at + kHalf) % size + size) % size - kHalf;
        };
        return outside == Outside::Nothing ? place : Place{wrap(place.x, width << 16), wrap(place.y, height << 16)};
    }

    [[gnu::always_inline]] Corners Inside(Place place, Place step) const {
        const auto at = [&](int steps) {
            const Place here = place.After(steps, step);
            return first + (here.y >> 16) * stride + (here.x >> 16);
        };
        const auto pairs = [](const std::uint32_t* one, const std::uint32_t* other) {
            std::uint64_t both[2];
            std::memcpy(&both[0], one, sizeof both[0]);
            std::memcpy(&both[1], other, sizeof both[1]);
            return Four(TwoPairs{both[0], both[1]});
        };
        const auto lefts = [](Four one, Four other) { return __builtin_shufflevector(one, other, 0, 2, 4, 6); };
        const auto rights = [](Four one, Four other) { return __builtin_shufflevector(one, other, 1, 3, 5, 7); };
        const std::uint32_t *a = at(0), *b = at(1), *c = at(2), *d = at(3);
        const Four upper[]{pairs(a, b), pairs(c, d)};
        const Four lower[]{pairs(a + stride, b + stride), pairs(c + stride, d + stride)};
        return {lefts(upper[0], upper[1]), rights(upper[0], upper[1]), lefts(lower[0], lower[1]),
                rights(lower[0], lower[1])};
    }

    // Repetitions are not blended into each other: a picture whose sides differ would get a rim.
    std::uint32_t Pixel(std::int64_t x, std::int64_t y) const {
        const std::int64_t column = std::clamp<std::int64_t>(x, 0, width - 1);
        const std::int64_t row = std::clamp<std::int64_t>(y, 0, height - 1);
        return outside == Outside::Nothing && (column != x || row != y) ? 0 : first[row * stride + column];
    }

    Corners Anywhere(Place place, Place step) const {
        Corners corners{};
        for (int lane = 0; lane < 4; ++lane) {
            const Place here = Wrapped(place.After(lane, step));
            const std::int64_t x = here.x >> 16;
            const std::int64_t y = here.y >> 16;
            corners.upperLeft[lane] = Pixel(x, y);
            corners.upperRight[lane] = Pixel(x + 1, y);
            corners.lowerLeft[lane] = Pixel(x, y + 1);
            corners.lowerRight[lane] = Pixel(x + 1, y + 1);
        }
        return corners;
    }

    // The steps, of `count`, outside which no pixel of the raster is near.
    std::pair<int, int> StepsNear(Place place, Place step, int count) const {
        std::int64_t begin = 0;
        std::int64_t end = count;
        const auto narrow = [&](std::int64_t at, std::int64_t by, std::int64_t size) {
            if (by == 0) return;
            const auto [one, other] = std::minmax({(-(1 << 16) - at) / by, ((size << 16) - at) / by});
            begin = std::clamp<std::int64_t>(one, begin, count);
            end = std::min(end, other + 1);
        };
        if (outside == Outside::Nothing) {
            narrow(place.x, step.x, width);
            narrow(place.y, step.y, height);
        }
        return {static_cast<int>(begin), static_cast<int>(std::max(begin, end))};
    }
};

// How far each of four places lies beyond its pixel's middle. Whole pixels overflow and are gone.
Channels Fractions(std::int64_t first, std::int64_t step) {
    return Spread(Four{0, 1, 2, 3}) * static_cast<std::uint16_t>(step) + static_cast<std::uint16_t>(first);
}

}  // namespace

void Run::Begin(int count) {
    m_InkEnd = count;
    m_InkBegin = 0;
    if (std::ssize(m_Pixels) < count + 3) m_Pixels.resize(static_cast<std::size_t>(count) + 3);
}

void Run::FillWhite(int count) {
    Begin(count);
    std::fill_n(m_Pixels.begin(), count, ~0U);
}

void Run::Sample(const Walk& walk, int first, int count) {
    Begin(count);
    const Source source{walk.raster.Pixels().Row(walk.part.top) + walk.part.left, walk.raster.Width(),
                        walk.part.Width(), walk.part.Height(), walk.outside};
    const Place step = Place::Of(walk.step);
    Place place = Place::Of({walk.start.x - 0.5f, walk.start.y - 0.5f}).After(first, step);
    const auto [begin, end] = source.StepsNear(place, step, count);
    place = place.After(begin, step);
    Channels across = Fractions(place.x, step.x);
    Channels down = Fractions(place.y, step.y);
    std::uint32_t* const pixels = m_Pixels.data();
    int at = begin;
    int inkBegin = end;
    int inkEnd = 0;

    const auto take = [&](const Corners& corners) __attribute__((always_inline)) {
        const auto& [a, b, c, d] = corners;
        if (IsClear(a | b | c | d)) {
            Store(Four{}, pixels + at);
        } else {
            const Channels right = across >> 8;
            const Channels lower = down >> 8;
            Store(Joined(Mix(Mix(Even(a), Even(b), right), Mix(Even(c), Even(d), right), lower),
                         Mix(Mix(Odd(a), Odd(b), right), Mix(Odd(c), Odd(d), right), lower)),
                  pixels + at);
            inkBegin = std::min(inkBegin, at);
            inkEnd = at + 4;
        }
        at += 4;
        place = place.After(4, step);
        across += static_cast<std::uint16_t>(4 * step.x);
        down += static_cast<std::uint16_t>(4 * step.y);
    };
    // A glow is mostly clear, and to fetch its pixels takes longer than to blend them.
    const InkMap& ink = walk.raster.Ink();
    const bool asksMap = !ink.IsEmpty() && 3 * std::max(std::abs(step.x), std::abs(step.y)) <= (InkMap::kReach - 2)
                                                                                                   << 16;
    const auto isClear = [&] {
        return asksMap && ink.IsClearAround(walk.part.left + (place.x >> 16), walk.part.top + (place.y >> 16));
    };
    for (int left = (end - begin + 3) / 4; left > 0;) {
        place = source.Wrapped(place);
        const int inside = source.FoursInside(place, step, left);
        for (int four = 0; four < inside; ++four) take(isClear() ? Corners{} : source.Inside(place, step));
        if (inside == 0) take(source.Anywhere(place, step));
        left -= std::max(inside, 1);
    }
    m_InkBegin = inkBegin;
    m_InkEnd = std::min(inkEnd, end);
}

void Run::Tint(const Ramp& ramp, int first) {
    const auto fixed = [](float share) {
        return static_cast<std::uint32_t>(share > 0 ? std::min(share, 1.0f) * 65536 : 0);
    };
    const Four from = Four{} + ramp.from;
    const Four to = Four{} + ramp.to;
    const std::uint32_t step = fixed(ramp.step);
    Four shares = (Four{0, 1, 2, 3} + static_cast<std::uint32_t>(first + m_InkBegin)) * step + fixed(ramp.start);
    for (std::uint32_t* at = m_Pixels.data() + m_InkBegin; at < m_Pixels.data() + m_InkEnd;
         at += 4, shares += 4 * step) {
        const Channels weight = Spread(shares >> 8);
        const Four straight = Joined(Mix(Even(from), Even(to), weight), Mix(Odd(from), Odd(to), weight));
        const Channels alpha = Spread(straight >> 24);
        Store(Tinted(Load(at), Tinted(straight | pixel::kOpaque, Joined(alpha, alpha))), at);
    }
}

void Run::BlendInto(std::uint32_t* canvas, BlendMode blend, std::uint32_t tint) const {
    const std::uint32_t* const pixels = m_Pixels.data();
    const int end = m_InkEnd;
    for (int at = m_InkBegin; at < end; at += 4) {
        Four top = Load(pixels + at);
        if (IsClear(top)) continue;
        if (tint != ~0U) top = Tinted(top, Four{} + tint);
        std::uint32_t* const under = canvas + at;
        if (at + 4 <= end) {
            Store(Blended(top, Load(under), blend), under);
            continue;
        }
        // What lies beyond the run may be another thread's, or nobody's.
        const int last = end - at - 1;
        const Four blended = Blended(top, Four{under[0], under[std::min(last, 1)], under[last]}, blend);
        under[0] = blended[0];
        if (last > 0) under[1] = blended[1];
        if (last > 1) under[2] = blended[2];
    }
}

}  // namespace engine::spans
