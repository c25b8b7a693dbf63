/*
 * Picks the experiments out of the remote configuration and passes them on to the local store and
 * to the analytics. FetchExperiments gets the configuration and hands it to
 * UpdateUserAnalyticsBasedOnExperiments, which writes the store; GetExperimentValue later reads
 * from that store alone, and so needs no network.
 */
#include "hub/remote/ABTestManager.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"

namespace hub {

using namespace engine;

Task<> ABTestManager::FetchExperiments() {
    const std::optional<SplitToolResponse> response = co_await m_SplitToolService.GetSplitToolData(true);
    if (response) UpdateUserAnalyticsBasedOnExperiments(*response);
}

void ABTestManager::UpdateUserAnalyticsBasedOnExperiments(const SplitToolResponse& splitToolResponse) {
    if (!splitToolResponse.Content) return Log::Warning("did not get content when fetching from SplitTool");
    for (const auto& [name, value] : *splitToolResponse.Content) {
        const std::string* const variant = std::get_if<std::string>(&value);
        // Numbers, truth values and documents are passed over even when the name fits, since a
        // variant has to be text.
        if (!variant || !Contains(name, "experiment")) continue;
        // Nothing here removes a key again, so a variant from an earlier run is still found.
        m_DataStorage.SetString(name, *variant);
        m_Analytics.SetUserProperty(name, *variant);
    }
}

std::optional<std::string> ABTestManager::GetExperimentValue(const std::string& experimentName) const {
    if (m_DataStorage.HasKey(experimentName)) return m_DataStorage.GetString(experimentName, "");
    Log::Error("Tried to fetch non existent A/B experiment " + experimentName);
    return std::nullopt;
}

}  // namespace hub
