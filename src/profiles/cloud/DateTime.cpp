#include "profiles/cloud/DateTime.h"

#include <fmt/core.h>

#include <ctime>

#include "engine/core/Errors.h"
#include "engine/core/Strings.h"
#include "engine/core/Time.h"

namespace profiles {
namespace {

using namespace std::chrono;

constexpr std::array kWeekdays{"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
constexpr std::array kMonths{"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};

// A clock value as it is written.
struct Calendar {
    explicit Calendar(DateTime::Clock clock) : date(floor<days>(clock)), time(clock - floor<days>(clock)) {}

    int Year() const { return static_cast<int>(date.year()); }
    unsigned Month() const { return static_cast<unsigned>(date.month()); }
    unsigned Day() const { return static_cast<unsigned>(date.day()); }
    std::string TimeOfDay() const {
        return fmt::format("{:02}:{:02}:{:02}", time.hours().count(), time.minutes().count(), time.seconds().count());
    }

    year_month_day date;
    hh_mm_ss<DateTime::Ticks> time;
};

seconds LocalOffsetAt(DateTime::Clock utc) {
    const std::time_t moment = floor<seconds>(utc).time_since_epoch().count();
    std::tm local{};
    localtime_r(&moment, &local);
    return seconds(local.tm_gmtoff);
}

// Eats a date from its front.
class DateReader {
public:
    explicit DateReader(std::string_view text) : m_Rest(engine::Trim(text)) {}

    DateTime Read() {
        DateTime::Clock clock = Date();
        Require(Take("T") || Take(" "));
        clock += TimeOfDay();
        const DateTime time = InItsZone(clock);
        Require(m_Rest.empty());
        return time;
    }

private:
    static void Require(bool holds) {
        if (!holds) throw engine::FormatError("The text is not a date");
    }

    static sys_days Day(int y, int m, int d) {
        const year_month_day date = year(y) / m / d;
        Require(y >= 1 && date.ok());
        return date;
    }

    bool AtDigit() const { return !m_Rest.empty() && m_Rest[0] >= '0' && m_Rest[0] <= '9'; }

    int Digit() {
        const int digit = m_Rest[0] - '0';
        m_Rest.remove_prefix(1);
        return digit;
    }

    bool Take(std::string_view word) {
        if (!m_Rest.starts_with(word)) return false;
        m_Rest.remove_prefix(word.size());
        return true;
    }

    int Number(int most, std::string_view then = "") {
        Require(AtDigit());
        int number = 0;
        while (AtDigit() && number <= most) number = number * 10 + Digit();
        Require(number <= most && Take(then));
        return number;
    }

    // Counted from 1.
    int Name(std::span<const char* const> names, std::string_view then) {
        const auto found = std::ranges::find_if(names, [this](const char* name) { return Take(name); });
        Require(found != names.end() && Take(then));
        return static_cast<int>(found - names.begin()) + 1;
    }

    sys_days Date() {
        if (!AtDigit()) {
            Name(kWeekdays, ", ");
            const int d = Number(31, " ");
            const int m = Name(kMonths, " ");
            return Day(Number(9999), m, d);
        }
        if (m_Rest.find('/') != m_Rest.npos) {
            const int m = Number(12, "/");
            const int d = Number(31, "/");
            return Day(Number(9999), m, d);
        }
        const int y = Number(9999, "-");
        const int m = Number(12, "-");
        return Day(y, m, Number(31));
    }

    DateTime::Ticks TimeOfDay() {
        DateTime::Ticks time = hours(Number(23, ":"));
        time += minutes(Number(59, ":"));
        time += seconds(Number(59));
        if (Take(".")) {
            Require(AtDigit());
            for (DateTime::Ticks place = 100ms; AtDigit(); place /= 10) time += Digit() * place;
        }
        return time;
    }

    DateTime InItsZone(DateTime::Clock clock) {
        Take(" ");
        if (Take("Z") || Take("GMT")) return {clock, DateTimeKind::Utc};
        const int sign = Take("+") ? 1 : Take("-") ? -1 : 0;
        if (sign == 0) return {clock, DateTimeKind::Unspecified};
        clock -= sign * hours(Number(14, ":"));
        clock -= sign * minutes(Number(59));
        return {clock + LocalOffsetAt(clock), DateTimeKind::Local};
    }

    std::string_view m_Rest;
};

std::string ZoneMark(DateTime time) {
    if (time.kind != DateTimeKind::Local) return time.kind == DateTimeKind::Utc ? "Z" : "";
    const hh_mm_ss offset(floor<seconds>(time.clock - time.ToUniversalTime().clock));
    return fmt::format("{}{:02}:{:02}", offset.is_negative() ? '-' : '+', offset.hours().count(),
                       offset.minutes().count());
}

}  // namespace

DateTime DateTime::UtcNow() {
    return {floor<Ticks>(engine::Time::UtcNow()), DateTimeKind::Utc};
}

DateTime DateTime::Now() {
    return UtcNow().ToLocalTime();
}

DateTime DateTime::ToUniversalTime() const {
    if (kind == DateTimeKind::Utc) return *this;
    return {clock - LocalOffsetAt(clock - LocalOffsetAt(clock)), DateTimeKind::Utc};
}

DateTime DateTime::ToLocalTime() const {
    if (kind == DateTimeKind::Local) return *this;
    return {clock + LocalOffsetAt(clock), DateTimeKind::Local};
}

std::string DateTime::ToInvariantString() const {
    const Calendar at(clock);
    return fmt::format("{:02}/{:02}/{:04} {}", at.Month(), at.Day(), at.Year(), at.TimeOfDay());
}

std::string CloudStorageUtility::SerializeDateTime(DateTime time) {
    const Calendar at(time.clock);
    return fmt::format("{:04}-{:02}-{:02}T{}.{:07}{}", at.Year(), at.Month(), at.Day(), at.TimeOfDay(),
                       at.time.subseconds().count(), ZoneMark(time));
}

DateTime CloudStorageUtility::DeserializeDateTime(std::string_view text) {
    return DateReader(text).Read();
}

}  // namespace profiles
