#include "framework/analytics/IAnalytics.h"

#include <fmt/core.h>

namespace framework {
namespace {

struct InvariantText {
    std::string operator()(std::monostate) const { return "null"; }
    std::string operator()(bool flag) const { return flag ? "True" : "False"; }
    std::string operator()(const auto& value) const { return fmt::format("{}", value); }
};

}  // namespace

std::string ToInvariantText(const AnalyticsValue& value) {
    return std::visit(InvariantText(), value);
}

void SetProperty(AnalyticsProperties& properties, const std::string& name, AnalyticsValue value) {
    const auto known = std::ranges::find(properties, name, &AnalyticsProperties::value_type::first);
    if (known == properties.end()) {
        properties.emplace_back(name, std::move(value));
    } else {
        known->second = std::move(value);
    }
}

}  // namespace framework
