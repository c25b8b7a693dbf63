#pragma once

#include <nlohmann/json.hpp>
#include <string_view>

#include "engine/core/JsonFwd.h"

namespace engine {

// Raises a FormatError that says where the text breaks, but never quotes it: it may hold a secret.
// Nesting deeper than any file of ours is refused, because copying or writing such a value overflows the stack.
Json ParseJson(std::string_view text);
Json ParseJson(std::istream& stream);

}  // namespace engine
