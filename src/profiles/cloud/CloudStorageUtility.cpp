#include "profiles/cloud/CloudStorageUtility.h"

#include <fmt/core.h>

#include "engine/core/Crypto.h"
#include "engine/core/Strings.h"
#include "engine/core/Unicode.h"

namespace profiles {

void CloudStorageUtility::AssertUriLength(std::string_view resourcePath) {
    if (engine::Unicode::Utf16Length(resourcePath) > uriMaxLenght) {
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

void CloudStorageUtility::AssertLowerCaseKeys(const MetadataMap& metadata) {
    for (const auto& [key, value] : metadata) {
        if (key == engine::ToLower(key)) continue;
        throw engine::InvalidOperationError(fmt::format(
            "Metadata KeyValuePair Key: \"{}\" contains uppercase letters! Metadata keys MUST be lowercase.", key));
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
