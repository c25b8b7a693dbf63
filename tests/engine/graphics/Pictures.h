#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <ostream>

#include "engine/graphics/Image.h"
#include "engine/graphics/Texture.h"

// Pictures whose pixels a test can predict.
namespace test {

inline constexpr engine::Color kRed{1, 0, 0, 1};
inline constexpr engine::Color kGreen{0, 1, 0, 1};
inline constexpr engine::Color kBlue{0, 0, 1, 1};

// 40 x 40: red and green above, blue and white below.
inline const engine::Texture* Quarters() {
    static const engine::Texture* const texture = engine::Texture::FromBytes(R"(<svg width="40" height="40">
        <rect width="40" height="40" fill="#fff"/><rect width="20" height="20" fill="#f00"/>
        <rect x="20" width="20" height="20" fill="#0f0"/><rect y="20" width="20" height="20" fill="#00f"/></svg>)",
                                                                             "Quarters");
    return texture;
}

inline testing::AssertionResult Shows(const engine::Image& image, int x, int y, engine::Color expected) {
    const engine::Color found = image.GetPixel(x, y);
    const engine::Color off = found - expected;
    if (std::abs(off.r) + std::abs(off.g) + std::abs(off.b) + std::abs(off.a) < 0.04f)
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << "pixel " << x << ", " << y << " is " << found.r << ' ' << found.g << ' '
                                       << found.b << ' ' << found.a;
}

}  // namespace test
