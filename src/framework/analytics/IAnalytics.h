#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/Secret.h"

namespace framework {

// Left alone it is none. A Secret is deliberately not among them.
using AnalyticsValue = std::variant<std::monostate, std::string, int, bool, float, std::int64_t, double>;
// Each name once, in the order in which they are reported.
using AnalyticsProperties = std::vector<std::pair<std::string, AnalyticsValue>>;

// The same in every language: "1.5", "True", "null".
std::string ToInvariantText(const AnalyticsValue& value);
// A name that is there already keeps its place.
void SetProperty(AnalyticsProperties& properties, const std::string& name, AnalyticsValue value);

// Where the use of the app is reported. No failure of the network reaches a caller.
class IAnalytics {
public:
    virtual ~IAnalytics() = default;

    virtual void Initialize(const engine::Secret& apiKey, const std::string& appName) = 0;
    virtual void LogEvent(const std::string& eventName) = 0;
    virtual void LogEvent(const std::string& eventName, const AnalyticsProperties& properties) = 0;
    // It goes with every event from now on.
    virtual void SetUserProperty(const std::string& propertyName, const AnalyticsValue& value) = 0;
    virtual void SetUserID(const std::string& userID) = 0;
};

}  // namespace framework
