/*
 * Turns received bytes into text or pictures, and answers a failure as a Result instead of
 * throwing it.
 */
#include "hub/remote/DataConverter.h"

#include "engine/core/Errors.h"

namespace hub {

using namespace engine;

// The bytes are handed on as they are; whether they are valid UTF-8 isn't checked.
framework::Result<std::string> DataConverter::ByteArrayToString(const std::string& bytes) {
    return bytes;
}

framework::Result<const Texture*> DataConverter::ByteArrayToTexture2D(const std::string& bytes) {
    if (const Texture* const texture = Texture::FromBytes(bytes)) return texture;
    return AsExceptionPtr(ArgumentError("unable to load image from given byte array"));
}

// A sprite is the whole texture here, so it fails in the same way.
framework::Result<const Texture*> DataConverter::ByteArrayToSprite(const std::string& bytes) {
    return ByteArrayToTexture2D(bytes);
}

}  // namespace hub
