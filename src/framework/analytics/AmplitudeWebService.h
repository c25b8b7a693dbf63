#pragma once

#include <string>
#include <vector>

#include "engine/tasks/Task.h"
#include "engine/web/WebRequest.h"
#include "framework/analytics/AmplitudeEvent.h"

namespace framework {

// Posts events to the analytics service.
class AmplitudeWebService {
public:
    struct Settings {
        // Only a deployment knows it. Without one nothing is posted.
        engine::Secret ApiKey;
        // Never sent.
        engine::Secret ExperimentalApiKey;
        std::string endpoint = "https://analytics.invalid/2/httpapi";
        // Seconds.
        int timeout = 5;
        int minEventPerBatch = 10;
        int maxEventPerBatch = 30;
        int maxUnsentEventStorage = 100;
        ENGINE_FIELDS(ApiKey, ExperimentalApiKey, endpoint, timeout, minEventPerBatch, maxEventPerBatch,
                      maxUnsentEventStorage)
    };

    explicit AmplitudeWebService(Settings settings) : m_Settings(std::move(settings)) {}

    // The deployment's "AmplitudeWebService".
    static Settings LoadSettings();

    const Settings& GetSettings() const { return m_Settings; }
    const engine::Secret& ApiKey() const { return m_Settings.ApiKey; }

    // Answers the body. Any status but a success is a WebError.
    engine::Task<std::string> PostAnalytics(const std::vector<AmplitudeEvent>& events,
                                            engine::CancellationToken token) const;

private:
    Settings m_Settings;
};

}  // namespace framework
