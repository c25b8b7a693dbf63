/*
 * Turns a player's profile into the record that the family service takes, and such a record back
 * into a new profile. Of leaves a member without a value where the profile has nothing worth
 * sending, and ToProfile refuses a record that names no child. Neither of them talks to the
 * service.
 */
#include "hub/profiles/TovariProfileDto.h"

#include <algorithm>

#include "engine/core/Strings.h"
#include "hub/profiles/ProfileExtensions.h"
#include "profiles/cloud/DateTime.h"

namespace hub {
namespace {

using namespace engine;

// Stands for an unknown one, and isn't sent: last year's today, with the months counted from 1.
std::vector<int> DefaultBirthday() {
    const std::chrono::year_month_day today{std::chrono::floor<std::chrono::days>(profiles::DateTime::Now().clock)};
    return {static_cast<int>(today.year()) - 1, static_cast<int>(static_cast<unsigned>(today.month())),
            static_cast<int>(static_cast<unsigned>(today.day()))};
}

}  // namespace

TovariProfileDto TovariProfileDto::Of(profiles::IProfile& profile) {
    TovariProfileDto record{.nickname = profile.Nickname()};
    const std::vector<int> birthday = GetBirthday(profile);
    // Compared before the clamping: a default made in December has the month 12, which would
    // become 11 and no longer be recognised.
    if (birthday.size() == 3 && birthday != DefaultBirthday()) {
        // Each number is limited by itself, so {2015, 12, 0} becomes {2015, 11, 1}; whether the
        // month has that day isn't checked.
        record.birthday = {birthday[0], std::clamp(birthday[1], 0, 11), std::clamp(birthday[2], 1, 31)};
    }
    if (const std::string emoteId = GetEmoteId(profile); !Trim(emoteId).empty()) record.avatar = TovariAvatar{emoteId};
    return record;
}

profiles::ProfilePtr TovariProfileDto::ToProfile() const {
    // An empty id counts as a missing one.
    if (id.value_or("").empty()) throw FormatError("The family service has answered a child without an id");
    const auto profile = std::make_shared<profiles::Profile>(*id, nickname);
    if (avatar) SetAvatar(*profile, avatar->emoteId);
    SetBirthday(*profile, birthday.value_or(std::vector<int>()));
    return profile;
}

}  // namespace hub
