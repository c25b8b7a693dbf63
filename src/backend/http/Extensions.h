#pragma once

#include <algorithm>
#include <initializer_list>
#include <string_view>

#include "engine/core/Strings.h"

namespace backend::Extensions {

inline bool ContainsAll(std::string_view text, std::initializer_list<std::string_view> values) {
    return std::ranges::all_of(values, [&](std::string_view value) { return engine::Contains(text, value); });
}

}  // namespace backend::Extensions
