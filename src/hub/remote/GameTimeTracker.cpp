/*
 * Measures how long the program stays in front and reports it when the focus goes. Start finds the
 * manager and begins to listen; gaining the focus restarts the clock in m_StartTime, and losing it
 * sends the time since then to the family service and the analytics. The requests to the service
 * first ask Player::Of whether there is a user and a child to name.
 */
#include "hub/remote/GameTimeTracker.h"

#include "engine/app/Application.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Waits.h"
#include "framework/analytics/AppInfoUtility.h"
#include "framework/analytics/IAnalytics.h"
#include "hub/core/DateTimeExtensions.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/service/ITovariFamilyService.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {
namespace {

using namespace engine;

struct Player {
    // None unless somebody is logged in and a child is chosen. A hub that can't start has not even a session.
    static std::optional<Player> Of(const TovariFamilyManager& manager) {
        // Has to come first, as the user's id is read through the session below.
        if (!manager.Session) return std::nullopt;
        const profiles::ProfilePtr child = manager.ProfileManager ? manager.ProfileManager->Current() : nullptr;
        const std::string user = manager.Session->Data.userId().value_or("");
        if (user.empty() || !child || child->Id().empty()) return std::nullopt;
        return Player{user, child->Id()};
    }

    std::string userId;
    std::string profileId;
};

}  // namespace

// The focus is listened to only once the manager is found, because the handler uses m_Manager
// without checking it.
void GameTimeTracker::Start() {
    m_Manager = Object().GetComponent<TovariFamilyManager>();
    if (!m_Manager) return Log::Error("No Tovari Family manager attached to game object");
    m_StartTime = Time::Now();
    Application::FocusChanged().Add(*this, [this](bool hasFocus) { OnApplicationFocus(hasFocus); });
}

void GameTimeTracker::OnApplicationFocus(bool hasFocus) {
    if (hasFocus) {
        // Time spent in the background is left out by starting anew here.
        m_StartTime = Time::Now();
        return;
    }
    // Not awaited, so the analytics event doesn't depend on the service's answer, nor on a child
    // being chosen.
    PostGameTime();
    if (m_Manager->Analytics) m_Manager->Analytics->LogEvent("Session", {{"sessionSeconds", ElapsedSeconds()}});
}

int GameTimeTracker::ElapsedSeconds() const {
    // Drops the fraction: 90.7 seconds count as 90, and PostGameTime sends them as 90000
    // milliseconds.
    return static_cast<int>(Time::Now() - m_StartTime);
}

Task<> GameTimeTracker::PostGameTime() {
    // Taken before the request is awaited, so that waiting for the service doesn't lengthen the
    // time played.
    const LearningPathPayload played{
        .lastPlayTime = DateTimeExtensions::ToUnixTimestampMilliseconds(profiles::DateTime::UtcNow()),
        .lastPlayDuration = 1000 * ElapsedSeconds()};
    const std::optional<Player> player = Player::Of(*m_Manager);
    if (!player) co_return;
    co_await m_Manager->Service
        ->PostLearningPath(player->userId, player->profileId, framework::AppInfoUtility::GetBundleId(), played)
        .Last();
    Log::Info("sent Learning path");
}

Task<> GameTimeTracker::GetLearningPathInfo() {
    // The player is looked up again on each round, so the request names whoever is chosen when the
    // waiting ends, not when it began. The service is used only after the manager is initialized.
    constexpr float kPauseSeconds = 5;
    std::optional<Player> player;
    while (!(player = Player::Of(*m_Manager)) || !m_Manager->Initialized()) co_await Delay(kPauseSeconds);
    try {
        co_await m_Manager->Service
            ->GetLearningPath(player->userId, player->profileId, framework::AppInfoUtility::GetBundleId())
            .Last();
        Log::Info("Got learning path info");
    } catch (const Error& error) {
        // A failure ends here in the log, and the task still finishes normally.
        Log::Error(error.what());
    }
}

}  // namespace hub
