#include "framework/analytics/Amplitude.h"

#include "engine/files/Folders.h"
#include "framework/analytics/DebugLogAnalytics.h"

namespace framework {

using namespace engine;

Amplitude::Amplitude() : m_Store(m_Serializer, Folders::PersistentData() / "data" / "analytics.json", "analytics") {}

void Amplitude::Init(const Secret& apiKey) {
    if (m_Client) return;
    // A lost queue is no reason to keep a child from playing.
    Guarded("loading the unsent events", [this] {
        try {
            m_Store.Load();
        } catch (const FileNotFoundError&) {
        } catch (const FolderNotFoundError&) {
        }
    });
    m_Storer.Load();
    m_Saving = m_Store.OnDataChanged.Subscribe([](IFullDataStorage& store) { store.Save(); });

    AmplitudeWebService::Settings settings = AmplitudeWebService::LoadSettings();
    settings.ApiKey = apiKey;
    m_Client.emplace(m_Storer, m_Service.emplace(settings), m_Device);
    if (m_IsForChildren) m_Client->ForgetWhereabouts();
    m_Client->Initialize(apiKey, "");
}

void Amplitude::LogEvent(const std::string& eventName, const std::optional<AnalyticsProperties>& properties) {
    if (!m_Client) return;
    const AnalyticsProperties given = properties.value_or(AnalyticsProperties());
    if (logging) DebugLogAnalytics().LogEvent(eventName, given);
    m_Client->LogEvent(eventName, given);
}

void Amplitude::SetUserProperty(const std::string& name, const AnalyticsValue& value) {
    if (m_Client) m_Client->SetUserProperty(name, value);
}

void Amplitude::SetUserId(const std::string& userId) {
    if (m_Client) m_Client->SetUserID(userId);
}

void Amplitude::StopSending() {
    if (m_Client) m_Client->End();
}

}  // namespace framework
