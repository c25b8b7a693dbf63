#include "engine/core/Crypto.h"

#include <fmt/core.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include "engine/core/Errors.h"

namespace engine::Crypto {
namespace {

const unsigned char* In(std::string_view bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.empty() ? "" : bytes.data());
}

unsigned char* Out(std::string& bytes) {
    return reinterpret_cast<unsigned char*>(bytes.data());
}

void Require(bool succeeded) {
    if (!succeeded) throw InvalidOperationError("The cryptography library has failed");
}

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
    std::string digest(EVP_MD_get_size(kind), '\0');
    Require(EVP_Digest(In(bytes), bytes.size(), Out(digest), nullptr, kind, nullptr) == 1);
    return digest;
}

}  // namespace

std::string Md5(std::string_view bytes) {
    return Digest(EVP_md5(), bytes);
}

std::string Sha256(std::string_view bytes) {
    return Digest(EVP_sha256(), bytes);
}

std::string HmacSha256(std::string_view key, std::string_view bytes) {
    std::string code(EVP_MD_get_size(EVP_sha256()), '\0');
    Require(HMAC(EVP_sha256(), In(key), static_cast<int>(key.size()), In(bytes), bytes.size(), Out(code), nullptr));
    return code;
}

std::string RandomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    Require(RAND_bytes(Out(bytes), static_cast<int>(count)) == 1);
    return bytes;
}

std::string NewGuid() {
    std::string bytes = RandomBytes(16);
    // These six bits say that the others are random.
    bytes[6] = static_cast<char>((bytes[6] & 0x0f) | 0x40);
    bytes[8] = static_cast<char>((bytes[8] & 0x3f) | 0x80);
    std::string text = ToHex(bytes);
    for (const int place : {20, 16, 12, 8}) text.insert(place, 1, '-');
    return text;
}

std::string ToHex(std::string_view bytes) {
    std::string text;
    for (const unsigned char byte : bytes) text += fmt::format("{:02x}", byte);
    return text;
}

std::string ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(EVP_EncodeBlock(Out(text), In(bytes), static_cast<int>(bytes.size())));
    return text;
}

std::string FromBase64(std::string_view text) {
    // The library takes padding for zeros wherever it stands, and passes over white space at both ends.
    const std::string_view padding = text.substr(std::min(text.find('='), text.size()));
    std::string bytes(text.size() / 4 * 3, '\0');
    if (text.size() % 4 != 0 || !std::string_view("==").starts_with(padding) ||
        EVP_DecodeBlock(Out(bytes), In(text), static_cast<int>(text.size())) != std::ssize(bytes)) {
        throw FormatError("The text is not Base64");
    }
    bytes.resize(bytes.size() - padding.size());
    return bytes;
}

}  // namespace engine::Crypto
