#pragma once

#include <optional>

#include "framework/analytics/AmplitudeWebAnalytics.h"
#include "framework/persistence/FileBaseDataStorage.h"
#include "framework/persistence/Serializors.h"

namespace framework {

// The analytics client for a host that has neither container nor store: it keeps its queue in a file of its own.
// Before Init it takes nothing.
class Amplitude {
public:
    Amplitude();

    // Writes each event to the log too.
    bool logging = false;

    // For children. Call it before Init.
    void EnableCoppaControl() { m_IsForChildren = true; }
    void Init(const engine::Secret& apiKey);
    void LogEvent(const std::string& eventName, const std::optional<AnalyticsProperties>& properties);
    void SetUserProperty(const std::string& name, const AnalyticsValue& value);
    void SetUserId(const std::string& userId);
    // Events are still queued, for the next start.
    void StopSending();

private:
    JsonUtilitySerializor m_Serializer;
    engine::ThisDevice m_Device;
    FileBaseStorageWithId m_Store;
    engine::Subscription m_Saving;
    AmplitudeWebUnsentEventStorer m_Storer{m_Store};
    std::optional<AmplitudeWebService> m_Service;
    std::optional<AmplitudeWebAnalytics> m_Client;
    bool m_IsForChildren = false;
};

}  // namespace framework
