#include "framework/analytics/DebugLogAnalytics.h"

#include <fmt/core.h>

#include "engine/core/Log.h"

namespace framework {

using engine::Log;

void DebugLogAnalytics::Initialize(const engine::Secret&, const std::string& appName) {
    Log::Info("Set Project Name : " + appName);
}

void DebugLogAnalytics::LogEvent(const std::string& eventName) {
    Log::Info("Analytics Event: " + eventName);
}

void DebugLogAnalytics::LogEvent(const std::string& eventName, const AnalyticsProperties& properties) {
    std::string list;
    for (const auto& [key, value] : properties) list += fmt::format("[{}] = {}, ", key, ToInvariantText(value));
    if (!list.empty()) list.pop_back();
    Log::Info(fmt::format("Analytics Event: {} with properties {}", eventName, list));
}

void DebugLogAnalytics::SetUserProperty(const std::string& propertyName, const AnalyticsValue& value) {
    Log::Info(fmt::format("User property: {} = {}", propertyName, ToInvariantText(value)));
}

void DebugLogAnalytics::SetUserID(const std::string& userID) {
    Log::Info("Set user ID : " + userID);
}

}  // namespace framework
