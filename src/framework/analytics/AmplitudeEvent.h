#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Record.h"
#include "framework/analytics/IAnalytics.h"

namespace framework {

struct AmplitudeGeneralUserProperties {
    std::string userId;
    std::string deviceId;
    std::string platform;
    std::string osName;
    std::string osVersion;
    std::string country;
    std::string language;
    std::string deviceModel;
    std::string deviceBrand;
    std::string deviceManufacturer;
    ENGINE_FIELDS(userId, deviceId, platform, osName, osVersion, country, language, deviceModel, deviceBrand,
                  deviceManufacturer)

    bool operator==(const AmplitudeGeneralUserProperties&) const = default;
};

struct AmplitudeUserState {
    AmplitudeGeneralUserProperties GeneralUserProperties;
    AnalyticsProperties CustomUserProperties;

    bool operator==(const AmplitudeUserState&) const = default;
};

struct AmplitudeEvent {
    // As it was when the event happened.
    AmplitudeUserState userState;
    std::string eventType;
    AnalyticsProperties eventProperties;
    // Milliseconds since 1970.
    std::int64_t time = 0;

    bool operator==(const AmplitudeEvent&) const = default;
};

// An event as it is stored.
struct UnsentEvent {
    std::string eventType;
    std::int64_t date = 0;
    AmplitudeGeneralUserProperties generalUserProperties;
    std::vector<std::string> eventProperties;
    std::vector<std::string> userProperties;
    ENGINE_FIELDS(eventType, date, generalUserProperties, eventProperties, userProperties)
};

// What can't be read back is a FormatError.
namespace AmplitudeEventConversion {

UnsentEvent ToUnsentEvent(const AmplitudeEvent& event);
AmplitudeEvent ToAmplitudeEvent(const UnsentEvent& unsent);

// "stars;System.Int32;3". The value may hold a ";", the key may not. None comes back as the text "null".
std::string CreateAmplitudePropertyString(const std::string& key, const AnalyticsValue& value);
AnalyticsProperties::value_type CreateAmplitudePropertyKeyValuePair(std::string_view text);
AnalyticsProperties CreateAmplitudePropertyDictionary(const std::vector<std::string>& texts);

}  // namespace AmplitudeEventConversion
}  // namespace framework
