#include "profiles/cloud/CloudStorageUtility.h"

#include <fmt/core.h>

#include "engine/core/Crypto.h"
#include "engine/core/Strings.h"

namespace profiles {

void CloudStorageUtility::AssertUriLength(std::string_view resourcePath) {
    // A character of four bytes takes two units.
    const auto pairs = std::ranges::count_if(resourcePath, [](unsigned char byte) { return byte >= 0xf0; });
    if (engine::CountCharacters(resourcePath) + pairs > uriMaxLenght) {
        throw CloudStorageBackendException(HttpStatusCode::RequestUriTooLong,
                                           fmt::format("Resource path {} is too long", resourcePath));
    }
}

void CloudStorageUtility::AssertRequestBodySize(std::string_view bytes) {
    if (bytes.size() > maxRequestBodySize) {
        throw CloudStorageBackendException(HttpStatusCode::RequestEntityTooLarge,
                                           "The request body is too large and exceeds the maximum permissible limit");
    }
}

CloudStorageBackendException CloudStorageUtility::ParseBackendException(const engine::WebError& failure) {
    return {failure.Status(), failure.what(), engine::AsExceptionPtr(failure)};
}

std::string CloudStorageUtility::LastSegment(std::string_view path) {
    return engine::Split(path, '/').back();
}

std::string MD5Utility::CalculateHexEncodedMD5Hash(std::string_view bytes) {
    return engine::Crypto::ToHex(engine::Crypto::Md5(bytes));
}

std::string MD5Utility::CalculateBase64EncodedMD5(std::string_view bytes) {
    return engine::Crypto::ToBase64(engine::Crypto::Md5(bytes));
}

}  // namespace profiles
