#pragma once

#include "engine/os/Device.h"
#include "engine/tasks/Owner.h"
#include "framework/analytics/AmplitudeWebService.h"
#include "framework/analytics/AmplitudeWebUnsentEventStorer.h"
#include "framework/analytics/CappedQueue.h"

namespace framework {

// Queues events and posts them in batches: at the start, at the fifth event, and then at every `minEventPerBatch`th.
// One batch is under way at a time. What is not delivered stays for the next, also across a restart.
class AmplitudeWebAnalytics : public engine::Owner, public IAnalytics, public engine::IDisposable {
public:
    AmplitudeWebAnalytics(AmplitudeWebUnsentEventStorer& unsentEventStorer, const AmplitudeWebService& webService,
                          const engine::IDevice& device);
    ~AmplitudeWebAnalytics() override { End(); }

    // What every user is said to have.
    static AnalyticsProperties DefaultUserProperties(const std::string& appName);

    // After the storer's. The key that is sent is not this one, but that of the service's settings.
    void Initialize(const engine::Secret& apiKey, const std::string& appName) override;
    void LogEvent(const std::string& eventName) override { LogEvent(eventName, {}); }
    void LogEvent(const std::string& eventName, const AnalyticsProperties& properties) override;
    void SetUserProperty(const std::string& propertyName, const AnalyticsValue& value) override;
    void SetUserID(const std::string& userID) override { m_UserState.GeneralUserProperties.userId = userID; }
    // From now on, no event notes the country or the language.
    void ForgetWhereabouts();
    void Dispose() override { Save(); }

private:
    void DescribeDevice();
    void RestoreQueue();
    bool IsBatchDue() const;
    engine::Task<> SendAnalytics();
    void Save();

    AmplitudeWebUnsentEventStorer& m_UnsentEventStorer;
    const AmplitudeWebService& m_WebService;
    const engine::IDevice& m_Device;
    AmplitudeUserState m_UserState;
    CappedQueue<AmplitudeEvent> m_Events;
    bool m_IsStarted = false;
    bool m_IsFirstRequestDone = false;
    bool m_IsSending = false;
    // Events since the last batch was due.
    int m_RequestCount = 0;
};

}  // namespace framework
