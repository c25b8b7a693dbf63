#pragma once

#include <optional>

#include "framework/analytics/IAnalytics.h"

namespace framework {

class Amplitude;

// The process's one way to the analytics client. What comes before InitAnalytics is lost.
namespace AnalyticsHelper {

enum class InitializationState { NotInitialized, Pending, Initialized };

// The first key holds until the process ends.
void InitAnalytics(const engine::Secret& apiKey);
void InitAnalytics(const engine::Secret& apiKey, const std::string& appName);
void LogEvent(const std::string& evt, const std::optional<AnalyticsProperties>& properties = {});
void SetUserProperty(const std::string& name, const AnalyticsValue& value);
void SetUserID(const std::string& userID);
// Null before the start.
Amplitude* API();

}  // namespace AnalyticsHelper

// The helper, for those who take an IAnalytics.
class AmplitudeAnalytics : public IAnalytics {
public:
    void Initialize(const engine::Secret& apiKey, const std::string& appName) override {
        AnalyticsHelper::InitAnalytics(apiKey, appName);
    }
    void LogEvent(const std::string& eventName) override { AnalyticsHelper::LogEvent(eventName); }
    void LogEvent(const std::string& eventName, const AnalyticsProperties& properties) override {
        AnalyticsHelper::LogEvent(eventName, properties);
    }
    void SetUserProperty(const std::string& propertyName, const AnalyticsValue& value) override {
        AnalyticsHelper::SetUserProperty(propertyName, value);
    }
    void SetUserID(const std::string& userID) override { AnalyticsHelper::SetUserID(userID); }
};

}  // namespace framework
