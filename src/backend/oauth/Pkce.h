#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Secret.h"

// What proves that the program which brings a code is the one that asked for it (RFC 7636). School and hub share it.
namespace backend {

// Base64 that can stand in an address: no padding, and "-" and "_" for "+" and "/".
namespace Base64Url {

std::string Encode(std::string_view bytes);
std::string ToBase64(std::string_view text);
// A malformed text is a FormatError.
std::string Decode(std::string_view text);

}  // namespace Base64Url

// Numbers that nobody can guess, each as likely as any other. An upper bound is never reached.
class CryptoRandom {
public:
    int Next();
    int Next(int maxValue);
    int Next(int minValue, int maxValue);
    double NextDouble();
    void NextBytes(std::span<char> buffer);

private:
    std::uint32_t Draw();
};

struct CodeVerifier {
    engine::Secret codeVerifier;
    std::string codeChallenge;
    std::string method = "S256";
};

namespace CodeVerifierGenerator {

CodeVerifier Create(CryptoRandom& random);
engine::Secret GenerateCodeVerifier(CryptoRandom& random);
// The challenge.
std::string ShaAndUrlEncode(const engine::Secret& codeVerifier);

}  // namespace CodeVerifierGenerator

// What a redirect must bring back to count as the answer to our request.
std::string NewAuthorizationState(CryptoRandom& random);

}  // namespace backend
