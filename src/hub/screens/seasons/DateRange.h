#pragma once

#include <chrono>
#include <ranges>

namespace hub {

// A span of dates, such as a season's. For products that know their seasons' dates; ours hears of a season from its
// remote configuration.
struct DateRange {
    using Date = std::chrono::local_time<std::chrono::seconds>;
    using Span = std::chrono::seconds;

    DateRange(Date start, Span duration) : Start(start), Duration(duration) {}
    DateRange(Date start, Date end) : DateRange(start, end - start) {}

    Date End() const { return Start + Duration; }
    // Both days included, whatever the time of day.
    bool IsDateInRange(Date date) const {
        const auto day = [](Date time) { return std::chrono::floor<std::chrono::days>(time); };
        return day(Start) <= day(date) && day(date) <= day(End());
    }
    // From the start on, one after each step, and never the end itself. The step must be positive.
    auto GetIterator(Span step) const {
        return std::views::iota(0) |
               std::views::transform([start = Start, step](int index) { return start + index * step; }) |
               std::views::take_while([start = Start, end = End()](Date date) { return start <= date && date < end; });
    }

    Date Start;
    Span Duration;
};

}  // namespace hub
