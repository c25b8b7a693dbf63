#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "profiles/cloud/CloudStorageErrors.h"
#include "profiles/cloud/Metadata.h"

namespace profiles {

namespace CloudStorageUtility {

// In UTF-16 code units.
inline constexpr int uriMaxLenght = 896;
inline constexpr std::size_t maxRequestBodySize = 32'000'000;

// Beyond those limits they fail as the store would, with 414 and 413.
void AssertUriLength(std::string_view resourcePath);
void AssertRequestBodySize(std::string_view bytes);
// The store would hand such a key back in lower case, so it is an InvalidOperationError.
void AssertLowerCaseKeys(const MetadataMap& metadata);

CloudStorageBackendException ParseBackendException(const engine::WebError& failure);

// What follows the last slash.
std::string LastSegment(std::string_view path);

}  // namespace CloudStorageUtility

namespace MD5Utility {

std::string CalculateHexEncodedMD5Hash(std::string_view bytes);
std::string CalculateBase64EncodedMD5(std::string_view bytes);

}  // namespace MD5Utility
}  // namespace profiles
