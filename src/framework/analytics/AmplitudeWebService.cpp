#include "framework/analytics/AmplitudeWebService.h"

#include "engine/web/Web.h"
#include "framework/settings/SettingsAsset.h"

// Only ever written.
template <>
struct engine::FieldKind<framework::AnalyticsProperties> {
    static void Write(FieldWriter& out, const framework::AnalyticsProperties& properties) {
        out.BeginObject();
        for (const auto& [name, value] : properties) {
            std::visit([&](const auto& held) { Put(out, name, held); }, value);
        }
    }

    static void Put(FieldWriter&, const std::string&, std::monostate) {}
    static void Put(FieldWriter& out, const std::string& name, const auto& value) {
        out.Put(name, FieldSource::Of(value));
    }
};

template <>
struct engine::FieldKind<framework::AmplitudeEvent> {
    static void Write(FieldWriter& out, const framework::AmplitudeEvent& event) {
        const auto& [general, custom] = event.userState;
        out.BeginObject();
        out.Put("event_type", FieldSource::Of(event.eventType));
        out.Put("event_properties", FieldSource::Of(event.eventProperties));
        out.Put("time", FieldSource::Of(event.time));
        out.Put("user_properties", FieldSource::Of(custom));
        if (!general.userId.empty()) out.Put("user_id", FieldSource::Of(general.userId));
        out.Put("device_id", FieldSource::Of(general.deviceId));
    }
};

namespace framework {

using namespace engine;

namespace {

const SettingsAsset<AmplitudeWebService::Settings> serviceSettings{"AmplitudeWebService"};

Task<std::string> Post(WebRequest request, CancellationToken token) {
    const WebResponse answer = co_await Web::Send(request, token);
    if (!IsSuccessStatusCode(answer.status)) {
        throw WebError::Of(WebError::Kind::Status, request, ToString(answer.status), answer);
    }
    co_return answer.body;
}

}  // namespace

AmplitudeWebService::Settings AmplitudeWebService::LoadSettings() {
    return serviceSettings.Load();
}

Task<std::string> AmplitudeWebService::PostAnalytics(const std::vector<AmplitudeEvent>& events,
                                                     CancellationToken token) const {
    const std::string body =
        R"({"api_key":)" + ToJsonText(ApiKey().Reveal()) + R"(,"events":)" + ToJsonText(events) + "}";
    // A redirect would drop the body, and its 200 would pass for a delivery.
    return Post({.method = "POST",
                 .url = m_Settings.endpoint,
                 .headers = {{"Accept", "*/*"}},
                 .body = WebBody::Json(body),
                 .timeout = m_Settings.timeout,
                 .redirects = Redirects::Stop},
                token);
}

}  // namespace framework
