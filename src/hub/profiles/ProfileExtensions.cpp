#include "hub/profiles/ProfileExtensions.h"

#include <algorithm>

#include "hub/profiles/TovariProfileMetadata.h"
#include "profiles/cloud/DateTime.h"

namespace hub {
namespace {

using namespace std::chrono;
using profiles::IProfile;

const framework::StoredType<TovariProfileMetadata> storedType{"TovariProfileMetadata",
                                                              "TovariFamily.Runtime.Profiles.Data"};

sys_days Today() {
    return floor<days>(profiles::DateTime::Now().clock);
}

// A day that its month lacks becomes the month's last.
sys_days ToDate(int year, int month, int day) {
    const year_month monthOfYear(std::chrono::year(std::clamp(year, 1, 9999)),
                                 std::chrono::month(std::clamp(month, 1, 12)));
    const year_month_day last = monthOfYear / std::chrono::last;
    return sys_days(monthOfYear / std::min(std::chrono::day(std::clamp(day, 1, 31)), last.day()));
}

}  // namespace

std::string GetEmoteId(IProfile& profile) {
    return profile.GetOrCreate<TovariProfileMetadata>()->emoteId;
}

void SetAvatar(IProfile& profile, std::string emoteId) {
    profile.GetOrCreate<TovariProfileMetadata>()->emoteId = std::move(emoteId);
    profile.InternalUpdate();
}

std::vector<int> GetBirthday(IProfile& profile) {
    return profile.GetOrCreate<TovariProfileMetadata>()->birthday;
}

void SetBirthday(IProfile& profile, std::vector<int> birthday) {
    profile.GetOrCreate<TovariProfileMetadata>()->birthday = std::move(birthday);
    profile.InternalUpdate();
}

int GetAge(IProfile& profile) {
    const std::vector<int> birthday = GetBirthday(profile);
    if (birthday.size() != 3) return 0;
    constexpr int kDaysOfAYear = 365;
    return static_cast<int>((Today() - ToDate(birthday[0], birthday[1] + 1, birthday[2])).count() / kDaysOfAYear);
}

void SetAge(IProfile& profile, int years) {
    const year_month_day today = Today();
    const int month = static_cast<int>(static_cast<unsigned>(today.month()));
    const int day = static_cast<int>(static_cast<unsigned>(today.day()));
    const year_month_day birthday = ToDate(static_cast<int>(today.year()) - years, month, day);
    SetBirthday(profile, {static_cast<int>(birthday.year()), month - 1,
                          static_cast<int>(static_cast<unsigned>(birthday.day()))});
}

}  // namespace hub
