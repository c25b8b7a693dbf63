/*
 * Translates what happens in the game into metric names, groups and whole numbers, and forwards
 * them to the statistics service. `NotifyLevelStart` has to come before the other level reports,
 * since it stores the id that they fall back on. The `Notify` methods choose the names and go
 * through the `Log` methods, which add that id where needed; only the start and quit of the game
 * also call the service directly.
 */
#include "gui/stats/GamingStatsManager.h"

#include <fmt/core.h>

#include "engine/core/SystemInfo.h"
#include "gui/app/AppStatusManager.h"

namespace gui {
namespace {

int Milliseconds(const LevelStats& result) {
    // The cast cuts off the fraction: 2.3456 seconds become 2345.
    return static_cast<int>(result.seconds * 1000);
}

int PercentSimplified(const LevelStats& result) {
    // Cut off, not rounded: 0.756 becomes 75, and 100 needs a full 1.
    return static_cast<int>(result.simplification * 100);
}

}  // namespace

GamingStatsManager::GamingStatsManager(IStatisticService& service, const AppStatusManager& appStatusManager)
    : m_Service(service), m_AppStatusManager(appStatusManager) {}

void GamingStatsManager::NotifyGamePlay() {
    m_Service.NotifyGamePlay();
    NotifySelectedOption(fmt::format("Language{}", ToString(m_AppStatusManager.GetCurrentLanguage())));
    // `Unique::Yes` is spelled out because `LogCustom` defaults to `No`, which would count the
    // version and device again at each start of the game.
    LogCustom(AppStatusManager::GetFullDisplayVersionNumber(), "System.Version", Unique::Yes);
    LogCustom(engine::SystemInfo::DeviceModel(), "System.Device", Unique::Yes);
}

void GamingStatsManager::NotifyGameQuit() {
    // Sent before the service is told of the quit, so that the option still belongs to the running
    // game.
    NotifySelectedOption("Quit");
    m_Service.NotifyGameQuit();
}

void GamingStatsManager::NotifySelectedOption(std::string_view option, Unique unique) {
    LogCustom(option, "Option", unique);
}

void GamingStatsManager::NotifyLevelStart(std::string_view bundleKey, std::string_view levelFullName) {
    // The id must be in place before the next call, which builds it into the metric's name. It
    // stays after the level ends, so later reports still refer to this level until another one
    // starts.
    m_LevelId = fmt::format("{}/{}", bundleKey, levelFullName);
    NotifyLevelMetric("Start");
}

void GamingStatsManager::NotifyLevelEnd(const LevelStats& result) {
    LogLevelCounter("End", Unique::Yes);
    LogLevelAverageAndRanged("NbMoves", result.moves, Unique::Yes);
    LogLevelAverageAndRanged("TimeMillis", Milliseconds(result), Unique::Yes);
    LogLevelAverageAndRanged("PercentSimplification", PercentSimplified(result), Unique::Yes);
    LogLevelAverageAndRanged("NbStars", result.stars, Unique::Yes);
    // These two flags are sent only when true; a missing counter is the only sign of false.
    if (result.fullySimplified) LogLevelCounter("FullySimplified", Unique::Yes);
    if (result.noUselessMoves) LogLevelCounter("NoUselessMoves", Unique::Yes);
}

void GamingStatsManager::NotifyLevelReset(const LevelStats& result) {
    LogLevelCounter("Reset", Unique::Yes);
    // Resets use their own `Reset...` names, which keeps abandoned tries out of the figures for
    // finished levels. They are sent as ranges only, without an average.
    LogLevelRange("ResetNbMoves", result.moves, Unique::Yes);
    LogLevelRange("ResetTimeMillis", Milliseconds(result), Unique::Yes);
    LogLevelRange("ResetPercentSimplification", PercentSimplified(result), Unique::Yes);
}

void GamingStatsManager::LogCustom(std::string_view name, std::string_view group, Unique unique) {
    m_Service.NotifyCustomMetric(name, group, unique);
}

void GamingStatsManager::LogCustomValue(std::string_view name, std::string_view group, float value) {
    m_Service.NotifyCustomMetricValue(name, group, value);
}

void GamingStatsManager::LogBuyEvent(std::string_view currency, int amount, std::string_view itemId) {
    m_Service.NotifyBuyEvent(currency, amount, itemId);
}

void GamingStatsManager::LogLevelCounter(std::string_view name, Unique unique, std::string_view levelId) {
    // An empty `levelId` stands for the current level; before the first `NotifyLevelStart` that is
    // empty as well.
    m_Service.NotifyLevelCounterMetric(name, OrCurrent(levelId), unique);
}

void GamingStatsManager::LogLevelRange(std::string_view name, int value, Unique unique, std::string_view levelId) {
    m_Service.NotifyLevelRangedMetric(name, OrCurrent(levelId), value, unique);
}

void GamingStatsManager::LogLevelAverage(std::string_view name, int value, Unique unique, std::string_view levelId) {
    m_Service.NotifyLevelAverageMetric(name, OrCurrent(levelId), value, unique);
}

void GamingStatsManager::LogLevelAverageAndRanged(std::string_view name, int value, Unique unique,
                                                  std::string_view levelId) {
    m_Service.NotifyLevelAverageAndRangedMetric(name, OrCurrent(levelId), value, unique);
}

void GamingStatsManager::NotifyLevelMetric(std::string_view metric) {
    // Bundle "pack" and level "3" give "Level:pack/3:Start". The id is part of the name here, so
    // the group stays empty, and the default `Unique::No` lets every undo or restart count. The
    // formatted text lives only until the call returns, so a service that keeps the name must copy
    // it.
    LogCustom(fmt::format("Level:{}:{}", m_LevelId, metric), {});
}

}  // namespace gui
