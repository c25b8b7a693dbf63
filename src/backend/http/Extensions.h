#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Strings.h"

// For the answers of commands, which only `OSUtils` reads.
namespace backend::Extensions {

inline bool ContainsAll(std::string_view text, const std::vector<std::string>& values) {
    return std::ranges::all_of(values, [&](std::string_view value) { return engine::Contains(text, value); });
}

}  // namespace backend::Extensions
