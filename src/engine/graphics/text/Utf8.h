#pragma once

#include <string>
#include <string_view>

namespace engine {

// A byte that belongs to no valid letter becomes the replacement character.
std::u32string DecodeUtf8(std::string_view text);
std::string EncodeUtf8(std::u32string_view letters);

}  // namespace engine
