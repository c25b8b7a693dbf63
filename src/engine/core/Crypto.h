#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Digests, random bytes that nobody can guess, and the ways to write bytes as text. Bytes are held in strings.
namespace engine::Crypto {

// For checksums that a peer asks for. It protects against accidents only.
std::string Md5(std::string_view bytes);
std::string Sha256(std::string_view bytes);
std::string HmacSha256(std::string_view key, std::string_view bytes);

std::string RandomBytes(std::size_t count);
// A random one: 36 characters in lower case, in groups of 8-4-4-4-12.
std::string NewGuid();

// In lower case.
std::string ToHex(std::string_view bytes);
std::string ToBase64(std::string_view bytes);
// Anything but padded standard Base64 is a FormatError.
std::string FromBase64(std::string_view text);

}  // namespace engine::Crypto
