#include "framework/analytics/AmplitudeEvent.h"

#include <fmt/core.h>

#include <charconv>

#include "engine/core/Errors.h"

namespace framework::AmplitudeEventConversion {
namespace {

void RequireReadable(bool readable) {
    if (!readable) throw engine::FormatError("A stored property of an event can't be read");
}

AnalyticsValue ReadText(std::string_view text) {
    return std::string(text);
}

AnalyticsValue ReadFlag(std::string_view text) {
    RequireReadable(text == "True" || text == "False");
    return text == "True";
}

template <class Number>
AnalyticsValue ReadNumber(std::string_view text) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    RequireReadable(error == std::errc() && end == text.data() + text.size());
    return number;
}

struct StoredKind {
    std::string_view tag;
    AnalyticsValue (*read)(std::string_view text);
};

// In the order of AnalyticsValue's kinds.
constexpr std::array<StoredKind, std::variant_size_v<AnalyticsValue>> kKinds{{
    {"System.String", ReadText},
    {"System.String", ReadText},
    {"System.Int32", ReadNumber<int>},
    {"System.Boolean", ReadFlag},
    {"System.Single", ReadNumber<float>},
    {"System.Int64", ReadNumber<std::int64_t>},
    {"System.Double", ReadNumber<double>},
}};

std::string_view TakePiece(std::string_view& text) {
    const std::size_t end = text.find(';');
    RequireReadable(end != text.npos);
    return std::exchange(text, text.substr(end + 1)).substr(0, end);
}

std::vector<std::string> ToStrings(const AnalyticsProperties& properties) {
    std::vector<std::string> texts;
    for (const auto& [key, value] : properties) texts.push_back(CreateAmplitudePropertyString(key, value));
    return texts;
}

}  // namespace

UnsentEvent ToUnsentEvent(const AmplitudeEvent& event) {
    return {event.eventType, event.time, event.userState.GeneralUserProperties, ToStrings(event.eventProperties),
            ToStrings(event.userState.CustomUserProperties)};
}

AmplitudeEvent ToAmplitudeEvent(const UnsentEvent& unsent) {
    return {.userState = {unsent.generalUserProperties, CreateAmplitudePropertyDictionary(unsent.userProperties)},
            .eventType = unsent.eventType,
            .eventProperties = CreateAmplitudePropertyDictionary(unsent.eventProperties),
            .time = unsent.date};
}

std::string CreateAmplitudePropertyString(const std::string& key, const AnalyticsValue& value) {
    return fmt::format("{};{};{}", key, kKinds[value.index()].tag, ToInvariantText(value));
}

AnalyticsProperties::value_type CreateAmplitudePropertyKeyValuePair(std::string_view text) {
    const std::string key(TakePiece(text));
    const auto kind = std::ranges::find(kKinds, TakePiece(text), &StoredKind::tag);
    RequireReadable(kind != kKinds.end());
    return {key, kind->read(text)};
}

AnalyticsProperties CreateAmplitudePropertyDictionary(const std::vector<std::string>& texts) {
    AnalyticsProperties properties;
    for (const std::string& text : texts) {
        auto [key, value] = CreateAmplitudePropertyKeyValuePair(text);
        SetProperty(properties, key, std::move(value));
    }
    // Or a key has come twice.
    RequireReadable(properties.size() == texts.size());
    return properties;
}

}  // namespace framework::AmplitudeEventConversion
