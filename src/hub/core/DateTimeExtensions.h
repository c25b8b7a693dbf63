#pragma once

#include "profiles/cloud/DateTime.h"

// Between the program's dates and those of the servers, which count milliseconds since 1970, UTC.
namespace hub::DateTimeExtensions {

inline constexpr profiles::DateTime::Clock kUnixEpoch{};

// A date of no kind is a local one. Fractions are cut off.
inline std::int64_t ToUnixTimestampMilliseconds(profiles::DateTime date) {
    using std::chrono::milliseconds;
    return std::chrono::duration_cast<milliseconds>(date.ToUniversalTime().clock - kUnixEpoch).count();
}

// On the local clock.
inline profiles::DateTime UnixTimeStampToDateTime(std::int64_t milliseconds) {
    return profiles::DateTime{kUnixEpoch + std::chrono::milliseconds(milliseconds), profiles::DateTimeKind::Utc}
        .ToLocalTime();
}

}  // namespace hub::DateTimeExtensions
