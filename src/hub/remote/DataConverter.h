#pragma once

#include <string>

#include "engine/graphics/Texture.h"
#include "framework/core/Result.h"

// Makes something of the bytes that a server has sent.
namespace hub::DataConverter {

// From UTF-8.
framework::Result<std::string> ByteArrayToString(const std::string& bytes);
// An ArgumentError when they are no picture.
framework::Result<const engine::Texture*> ByteArrayToTexture2D(const std::string& bytes);
framework::Result<const engine::Texture*> ByteArrayToSprite(const std::string& bytes);

}  // namespace hub::DataConverter
