#include "framework/analytics/AnalyticsHelper.h"

#include "engine/app/Application.h"
#include "engine/core/Log.h"
#include "engine/core/StaticReset.h"
#include "framework/analytics/Amplitude.h"
#include "framework/analytics/AppInfoUtility.h"

namespace framework::AnalyticsHelper {

using namespace engine;
using enum InitializationState;

namespace {

struct State {
    std::unique_ptr<Amplitude> amplitude;
    std::string appName;
    // Logged by somebody who heard of the start while it went on.
    std::vector<std::pair<std::string, std::optional<AnalyticsProperties>>> pendingEvents;
    InitializationState initializationState = NotInitialized;
    Subscription ending;
} state;

const StaticReset reset{[] { state = {}; }};

}  // namespace

void InitAnalytics(const Secret& apiKey, const std::string& appName) {
    state.appName = appName;
    InitAnalytics(apiKey);
}

void InitAnalytics(const Secret& apiKey) {
    if (state.initializationState != NotInitialized) return;
    state.initializationState = Pending;
    state.amplitude = std::make_unique<Amplitude>();
    // A batch that is under way must end while the web is still there, not among the statics.
    state.ending = Application::Quitting().Subscribe([] { state.amplitude->StopSending(); });
    state.amplitude->logging = AppInfoUtility::IsDebugBuild();
    state.amplitude->EnableCoppaControl();
    state.amplitude->Init(apiKey);
    for (const auto& [name, value] : AmplitudeWebAnalytics::DefaultUserProperties(state.appName)) {
        SetUserProperty(name, value);
    }

    state.initializationState = Initialized;
    Log::Info("Analytics initialization completed");
    for (const auto& [evt, properties] : std::exchange(state.pendingEvents, {})) LogEvent(evt, properties);
}

void LogEvent(const std::string& evt, const std::optional<AnalyticsProperties>& properties) {
    if (state.initializationState == Initialized) state.amplitude->LogEvent(evt, properties);
    if (state.initializationState == Pending) state.pendingEvents.emplace_back(evt, properties);
}

void SetUserProperty(const std::string& name, const AnalyticsValue& value) {
    if (state.amplitude) state.amplitude->SetUserProperty(name, value);
}

void SetUserID(const std::string& userID) {
    if (state.amplitude) state.amplitude->SetUserId(userID);
}

Amplitude* API() {
    return state.amplitude.get();
}

}  // namespace framework::AnalyticsHelper
