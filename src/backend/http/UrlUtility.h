#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace backend::UrlUtility {

// With a slash between each two, and nothing escaped.
std::string Join(const std::vector<std::string>& parts);

// A text from outside as one step of a path. No escape would keep "", "." and ".." from leading elsewhere,
// so those are an ArgumentError.
std::string Segment(std::string_view text);

}  // namespace backend::UrlUtility
