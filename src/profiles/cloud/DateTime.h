#pragma once

#include <chrono>
#include <compare>
#include <cstdint>
#include <string>

namespace profiles {

enum class DateTimeKind { Unspecified, Utc, Local };

// What a clock showed, and whose clock it was. Two of them compare as plain clock values, whatever their kinds.
// Left alone it is the first moment of the year 1, which the system's clock can't hold.
struct DateTime {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    using Clock = std::chrono::sys_time<Ticks>;

    Clock clock = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);
    DateTimeKind kind = DateTimeKind::Unspecified;

    // At the start of this frame.
    static DateTime UtcNow();
    // The same moment on the local clock.
    static DateTime Now();

    // The same moment on the other clock. One of no kind is taken for local in the first, and for UTC in the second.
    DateTime ToUniversalTime() const;
    DateTime ToLocalTime() const;

    // "03/05/2024 14:07:09" for the fifth of March, without a mark of its kind.
    std::string ToInvariantString() const;

    bool operator==(const DateTime& other) const { return clock == other.clock; }
    std::strong_ordering operator<=>(const DateTime& other) const { return clock <=> other.clock; }
};

namespace CloudStorageUtility {

// "2024-01-02T03:04:05.0000000", then "Z" for UTC or the offset for local time.
std::string SerializeDateTime(DateTime time);
// Reads that form, the invariant one and HTTP's "Tue, 05 Mar 2024 14:07:09 GMT"; anything else is a FormatError.
// A time with an offset becomes local time.
DateTime DeserializeDateTime(std::string_view text);

}  // namespace CloudStorageUtility
}  // namespace profiles
