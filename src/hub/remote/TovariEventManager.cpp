#include "hub/remote/TovariEventManager.h"

#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "engine/files/Folders.h"
#include "engine/web/Web.h"
#include "framework/analytics/AppInfoUtility.h"
#include "hub/core/RequestBuilder.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

using namespace engine;
using namespace framework;

TovariEventManager::TovariEventManager(TovariFamilyManager& manager, std::string endpoint)
    : m_Manager(manager),
      m_Endpoint(std::move(endpoint)),
      m_File(Folders::PersistentData() / "queuedTovariEvents.json") {
    LoadUnsentEvents();
    TrySendUnsentEvents();
}

void TovariEventManager::TriggerMilestoneEvent(const std::string& milestoneName) {
    m_UnsentEvents.push_back(CreateUserEvent(milestoneName));
    SaveUnsentEvents();
    TrySendUnsentEvents();
}

TovariUserEvent TovariEventManager::CreateUserEvent(const std::string& milestoneName) const {
    const profiles::ProfilePtr child = m_Manager.ProfileManager->Current();
    return {.user_id = m_Manager.Session->GetUserIdOrDefault(),
            .event_properties = {.profile_id = child ? child->Id() : "",
                                 .app_name = AppInfoUtility::GetBundleId(),
                                 .milestone_name = milestoneName,
                                 .player_name = child ? child->Nickname() : "",
                                 .app_version = AppInfoUtility::GetVersion()}};
}

// It also sends what comes in meanwhile.
Task<> TovariEventManager::TrySendUnsentEvents() {
    if (m_IsSending) co_return;
    m_IsSending = true;
    const ScopeExit done([this] { m_IsSending = false; });
    while (!m_UnsentEvents.empty() && m_Manager.Session->Data.HasToken() &&
           co_await SendEvent(m_UnsentEvents.front())) {
        m_UnsentEvents.pop_front();
        SaveUnsentEvents();
    }
}

Task<bool> TovariEventManager::SendEvent(TovariUserEvent event) {
    // A server that never answers would keep all others waiting.
    constexpr int kTimeoutSeconds = 20;
    try {
        WebRequest request = RequestBuilder::BuildRequest("POST", m_Endpoint, kTimeoutSeconds);
        request.headers = {{"Authorization", "Bearer " + m_Manager.Session->Data.token->access_token.Reveal()}};
        RequestBuilder::AppendJson(request, ToJsonText(event));
        co_await Web::Send(std::move(request));
        co_return true;
    } catch (const Error& error) {
        Log::Exception(error, "reporting a milestone");
        co_return false;
    }
}

void TovariEventManager::LoadUnsentEvents() {
    if (!std::filesystem::exists(m_File.Path())) return;
    try {
        m_UnsentEvents = FromJsonText<std::deque<TovariUserEvent>>(m_File.Read());
    } catch (const Error&) {
        Log::Exception(Error("LoadUnsentEvents decoding json", std::current_exception()), "reading the milestones");
        Guarded("setting the milestones aside", [this] { m_File.SetAside(); });
    }
}

void TovariEventManager::SaveUnsentEvents() {
    Guarded("saving the milestones", [this] { m_File.Write(ToJsonText(m_UnsentEvents)); });
}

}  // namespace hub
