#pragma once

#include <deque>
#include <map>
#include <string>

#include "engine/core/Record.h"
#include "engine/files/SaveFile.h"
#include "engine/tasks/Owner.h"
#include "engine/tasks/Task.h"

namespace hub {

class TovariFamilyManager;

// Something that a child has reached, as the service and the queue on the disk know it.
struct TovariUserEvent {
    struct Properties {
        std::string profile_id;
        std::string app_name;
        std::string milestone_name;
        std::string player_name;
        std::string app_version;
        ENGINE_FIELDS(profile_id, app_name, milestone_name, player_name, app_version)
    };

    std::string event_type = "[FAM] Milestone Reached";
    std::string user_id;
    std::map<std::string, std::string> user_properties;
    Properties event_properties;
    ENGINE_FIELDS(event_type, user_id, user_properties, event_properties)
};

// Tells the family service what the children have reached: one after the other, the oldest first. What can't be sent
// stays in a file, and is tried again with the next milestone or the next start.
class TovariEventManager : public engine::Owner {
public:
    // Begins with what an earlier run has left. The manager must outlive it.
    TovariEventManager(TovariFamilyManager& manager, std::string endpoint);
    ~TovariEventManager() { End(); }

    const std::deque<TovariUserEvent>& UnsentEvents() const { return m_UnsentEvents; }

    // For the child who is chosen.
    void TriggerMilestoneEvent(const std::string& milestoneName);

private:
    TovariUserEvent CreateUserEvent(const std::string& milestoneName) const;
    engine::Task<> TrySendUnsentEvents();
    engine::Task<bool> SendEvent(TovariUserEvent event);
    void LoadUnsentEvents();
    void SaveUnsentEvents();

    TovariFamilyManager& m_Manager;
    std::string m_Endpoint;
    engine::SaveFile m_File;
    std::deque<TovariUserEvent> m_UnsentEvents;
    bool m_IsSending = false;
};

}  // namespace hub
