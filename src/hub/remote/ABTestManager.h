#pragma once

#include <optional>
#include <string>

#include "framework/analytics/IAnalytics.h"
#include "hub/remote/SplitToolService.h"

namespace hub {

// Reports with every event which experiments this user takes part in: the texts of the remote configuration whose names
// have "experiment" in them. Each stays known after it has ended.
class ABTestManager : public engine::Owner {
public:
    // All must outlive it.
    ABTestManager(framework::IAnalytics& analytics, framework::IDataStorage& dataStorage,
                  SplitToolService& splitToolService)
        : m_Analytics(analytics), m_DataStorage(dataStorage), m_SplitToolService(splitToolService) {}
    ~ABTestManager() { End(); }

    // Without a network, from an earlier run.
    engine::Task<> FetchExperiments();
    void UpdateUserAnalyticsBasedOnExperiments(const SplitToolResponse& splitToolResponse);
    // The variant, or none.
    std::optional<std::string> GetExperimentValue(const std::string& experimentName) const;

private:
    framework::IAnalytics& m_Analytics;
    framework::IDataStorage& m_DataStorage;
    SplitToolService& m_SplitToolService;
};

}  // namespace hub
