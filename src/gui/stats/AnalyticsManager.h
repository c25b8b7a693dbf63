#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/container/Lifecycle.h"
#include "engine/core/Event.h"

namespace gui {

class GamingStatsManager;

// Reports design events, and how long a level took from entering it to winning or leaving it.
// The time during which the app was paused does not count.
class AnalyticsManager : public engine::IInitializable, public engine::IDisposable {
public:
    explicit AnalyticsManager(GamingStatsManager& gamingStatsManager) : m_Stats(gamingStatsManager) {}

    void Initialize() override;
    void Dispose() override { m_PauseSubscription.Cancel(); }

    void SendEvent(std::string_view name);
    void SendEventValue(std::string_view name, float value);
    void UseAButton(std::string_view button);
    void BuyItem(std::string_view currency, int amount, std::string_view itemId);

    // A level that was still open counts as failed.
    void EnterALevel(std::string_view game, std::string_view chapter, std::string_view level);
    void FailCurrentLevel() { EndCurrentLevel("ProgressionFail"); }
    void WinCurrentLevel() { EndCurrentLevel("ProgressionComplete"); }

private:
    struct Attempt {
        std::string name;
        float startTime = 0;
    };

    void EndCurrentLevel(std::string_view outcome);
    void OnPause(bool paused);

    GamingStatsManager& m_Stats;
    std::optional<Attempt> m_CurrentLevel;
    std::optional<float> m_PauseStartTime;
    engine::Subscription m_PauseSubscription;
};

}  // namespace gui
