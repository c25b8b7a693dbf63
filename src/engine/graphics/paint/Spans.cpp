#include "engine/graphics/paint/Spans.h"

#include <algorithm>
#include <cmath>
#include <cstring>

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

Four Load(const std::uint32_t* from, std::size_t count) {
    Four pixels{};
    std::memcpy(&pixels, from, count * sizeof *from);
    return pixels;
}

// Replaces the pixels by what `make` answers for each place and count. The count is 4 but for the last.
template <class Make>
[[gnu::always_inline]] inline void ByFours(std::span<std::uint32_t> pixels, Make make) {
    const auto store = [&](std::size_t at, std::size_t count) __attribute__((always_inline)) {
        const Four made = make(at, count);
        std::memcpy(&pixels[at], &made, count * sizeof pixels[at]);
    };
    std::size_t at = 0;
    for (; at + 4 <= pixels.size(); at += 4) store(at, 4);
    if (at < pixels.size()) store(at, pixels.size() - at);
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
        if (outside == Outside::Nothing && IsWellOutside(place, place.After(3, step))) return corners;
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

    bool IsWellOutside(Place from, Place to) const {
        return std::max(from.x, to.x) >> 16 < -1 || std::min(from.x, to.x) >> 16 >= width ||
               std::max(from.y, to.y) >> 16 < -1 || std::min(from.y, to.y) >> 16 >= height;
    }
};

// How far each of four places lies beyond its pixel's middle, in 256ths.
Channels Weights(std::int64_t first, std::int64_t step) {
    return (Spread(Four{0, 1, 2, 3}) * static_cast<std::uint16_t>(step) + static_cast<std::uint16_t>(first)) >> 8;
}

}  // namespace

void Sample(const Walk& walk, int first, std::span<std::uint32_t> samples) {
    const Source source{walk.raster.Pixels().Row(walk.part.top) + walk.part.left, walk.raster.Width(),
                        walk.part.Width(), walk.part.Height(), walk.outside};
    const Place step = Place::Of(walk.step);
    Place next = Place::Of({walk.start.x - 0.5f, walk.start.y - 0.5f}).After(first, step);
    ByFours(samples, [&](std::size_t, std::size_t) __attribute__((always_inline)) {
        const bool isInside = source.IsWellInside(next) && source.IsWellInside(next.After(3, step));
        const Place place = isInside ? next : source.Wrapped(next);
        next = place.After(4, step);
        const auto [a, b, c, d] = isInside ? source.Inside(place, step) : source.Anywhere(place, step);
        if (IsClear(a | b | c | d)) return Four{};

        const Channels across = Weights(place.x, step.x);
        const Channels down = Weights(place.y, step.y);
        return Joined(Mix(Mix(Even(a), Even(b), across), Mix(Even(c), Even(d), across), down),
                      Mix(Mix(Odd(a), Odd(b), across), Mix(Odd(c), Odd(d), across), down));
    });
}

void Tint(std::span<std::uint32_t> pixels, std::uint32_t tint) {
    if (tint == ~0U) return;
    ByFours(pixels, [&](std::size_t at, std::size_t count) { return Tinted(Load(&pixels[at], count), Four{} + tint); });
}

void Tint(std::span<std::uint32_t> pixels, const std::uint32_t* tints) {
    ByFours(pixels, [&](std::size_t at, std::size_t count) {
        return Tinted(Load(&pixels[at], count), Load(tints + at, count));
    });
}

void Blend(std::span<const std::uint32_t> pixels, BlendMode blend, std::uint32_t* canvas) {
    ByFours({canvas, pixels.size()}, [&](std::size_t at, std::size_t count) __attribute__((always_inline)) {
        const Four top = Load(&pixels[at], count);
        const Four bottom = Load(canvas + at, count);
        if (IsClear(top)) return bottom;
        if (blend == BlendMode::Additive) return Joined(Sum(Even(top), Even(bottom)), Sum(Odd(top), Odd(bottom)));
        const Channels rest = Spread(~top >> 24);
        return top + Joined(Product(Even(bottom), rest), Product(Odd(bottom), rest));
    });
}

}  // namespace engine::spans
