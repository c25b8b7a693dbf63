#pragma once

#include <string>
#include <string_view>

#include "gui/stats/IStatisticService.h"

namespace gui {

class AppStatusManager;

// How an attempt at a level went.
struct LevelStats {
    int moves = 0;
    float seconds = 0;
    float simplification = 0;  // From 0 to 1.
    int stars = 0;
    bool fullySimplified = false;
    bool noUselessMoves = false;
};

// What the screens tell about the game: its start, the chosen options, and how each level went.
// It turns that into named metrics for the statistics service, and keeps nothing but the current level's id.
class GamingStatsManager {
public:
    GamingStatsManager(IStatisticService& service, const AppStatusManager& appStatusManager);

    // "bundle/level", and empty before the first level.
    const std::string& GetLevelId() const { return m_LevelId; }

    void NotifyGamePlay();
    void NotifyGameQuit();
    void NotifySelectedOption(std::string_view option, Unique unique = Unique::Yes);

    void NotifyLevelStart(std::string_view bundleKey, std::string_view levelFullName);
    void NotifyLevelQuit() { NotifyLevelMetric("Quit"); }
    void NotifyLevelUndo() { NotifyLevelMetric("Undo"); }
    void NotifyLevelEnd(const LevelStats& result);
    void NotifyLevelReset(const LevelStats& result);

    void LogCustom(std::string_view name, std::string_view group, Unique unique = Unique::No);
    void LogCustomValue(std::string_view name, std::string_view group, float value);
    void LogBuyEvent(std::string_view currency, int amount, std::string_view itemId);
    // Without a level id, these are about the current level.
    void LogLevelCounter(std::string_view name, Unique unique, std::string_view levelId = {});
    void LogLevelRange(std::string_view name, int value, Unique unique, std::string_view levelId = {});
    void LogLevelAverage(std::string_view name, int value, Unique unique, std::string_view levelId = {});
    void LogLevelAverageAndRanged(std::string_view name, int value, Unique unique, std::string_view levelId = {});

private:
    void NotifyLevelMetric(std::string_view metric);
    std::string_view OrCurrent(std::string_view levelId) const { return levelId.empty() ? m_LevelId : levelId; }

    IStatisticService& m_Service;
    const AppStatusManager& m_AppStatusManager;
    std::string m_LevelId;
};

}  // namespace gui
