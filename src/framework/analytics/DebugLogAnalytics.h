#pragma once

#include "framework/analytics/IAnalytics.h"

namespace framework {

// Writes to the log, and sends nothing.
class DebugLogAnalytics : public IAnalytics {
public:
    void Initialize(const engine::Secret& apiKey, const std::string& appName) override;
    void LogEvent(const std::string& eventName) override;
    void LogEvent(const std::string& eventName, const AnalyticsProperties& properties) override;
    void SetUserProperty(const std::string& propertyName, const AnalyticsValue& value) override;
    void SetUserID(const std::string& userID) override;
};

}  // namespace framework
