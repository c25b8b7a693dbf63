/*
 * Makes the verifier and challenge of a login, with the random numbers and the Base64 they need.
 * All randomness comes from Crypto::RandomBytes through NextBytes: Draw makes 32 bits of it, and
 * the bounded Next turns these into an even choice. No state is kept between calls.
 */
#include "backend/oauth/Pkce.h"

#include <bit>
#include <limits>

#include "engine/core/Crypto.h"
#include "engine/core/Errors.h"
#include "engine/core/Strings.h"

namespace backend {
namespace {

using namespace engine;

constexpr std::size_t CODE_VERIFIER_LENGTH = 43;
constexpr std::string_view CODE_VERIFIER_VALID_CHARACTERS =
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_.~";
constexpr std::int64_t kPossibleDraws = std::int64_t{1} << 32;

}  // namespace

std::string Base64Url::Encode(std::string_view bytes) {
    return ReplaceAll(ReplaceAll(ReplaceAll(Crypto::ToBase64(bytes), "=", ""), "/", "_"), "+", "-");
}

std::string Base64Url::ToBase64(std::string_view text) {
    // Fills up to a multiple of 4: 43 characters get one "=". The outer % 4 keeps 44 from getting
    // four.
    return ReplaceAll(ReplaceAll(text, "_", "/"), "-", "+").append((4 - text.size() % 4) % 4, '=');
}

std::string Base64Url::Decode(std::string_view text) {
    return Crypto::FromBase64(ToBase64(text));
}

int CryptoRandom::Next() {
    // The mask clears the sign bit, so the result is never negative.
    return static_cast<int>(Draw() & std::numeric_limits<int>::max());
}

int CryptoRandom::Next(int maxValue) {
    if (maxValue < 0) throw ArgumentError("maxValue is below 0");
    return Next(0, maxValue);
}

int CryptoRandom::Next(int minValue, int maxValue) {
    if (minValue > maxValue) throw ArgumentError("minValue is above the upper bound");
    // Also keeps the range from being 0, by which the lines below divide.
    if (minValue == maxValue) return minValue;
    // In 64 bits, as the distance between two ints may not fit an int.
    const std::int64_t range = std::int64_t{maxValue} - minValue;
    // The draws beyond the last whole range would favour the low numbers.
    const std::int64_t limit = kPossibleDraws / range * range;
    // For the 66 verifier characters the limit is 4294967292, so the four highest draws are thrown
    // away and drawn again.
    std::int64_t drawn = Draw();
    while (drawn >= limit) drawn = Draw();
    return static_cast<int>(minValue + drawn % range);
}

double CryptoRandom::NextDouble() {
    // The divisor is one more than the highest draw, so 1 is never reached.
    return Draw() / static_cast<double>(kPossibleDraws);
}

void CryptoRandom::NextBytes(std::span<char> buffer) {
    std::ranges::copy(Crypto::RandomBytes(buffer.size()), buffer.begin());
}

std::uint32_t CryptoRandom::Draw() {
    std::array<char, 4> bytes{};
    NextBytes(bytes);
    return std::bit_cast<std::uint32_t>(bytes);
}

CodeVerifier CodeVerifierGenerator::Create(CryptoRandom& random) {
    const Secret verifier = GenerateCodeVerifier(random);
    // The challenge must come from this same verifier, or the two won't match when the code is
    // redeemed.
    return {verifier, ShaAndUrlEncode(verifier)};
}

Secret CodeVerifierGenerator::GenerateCodeVerifier(CryptoRandom& random) {
    std::string verifier(CODE_VERIFIER_LENGTH, ' ');
    for (char& each : verifier)
        each = CODE_VERIFIER_VALID_CHARACTERS[random.Next(CODE_VERIFIER_VALID_CHARACTERS.size())];
    return Secret(std::move(verifier));
}

std::string CodeVerifierGenerator::ShaAndUrlEncode(const Secret& codeVerifier) {
    return Base64Url::Encode(Crypto::Sha256(codeVerifier.Reveal()));
}

std::string NewAuthorizationState(CryptoRandom& random) {
    return std::to_string(random.Next(std::numeric_limits<int>::max()));
}

}  // namespace backend
