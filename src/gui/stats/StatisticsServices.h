/*
 * Two implementations of one statistics interface: the first hands a call on to the services it
 * was given, the second turns it into a line of debug log. Since both are an `IStatisticService`,
 * a composite can hold a log writer beside other services, or even another composite, and the
 * caller still talks to a single object.
 */
#pragma once

#include <utility>
#include <vector>

#include "engine/core/Logger.h"
#include "gui/stats/IStatisticService.h"

namespace gui {

// Passes every call to each of its members, in order. Without members the statistics go nowhere.
class CompositeStatisticsService : public IStatisticService {
public:
    // The list is taken by value and moved in, but the services stay the caller's: the pointers
    // are plain and this class declares no destructor to delete them. Each service has to live as
    // long as calls can reach the composite.
    explicit CompositeStatisticsService(std::vector<IStatisticService*> components)
        : m_Components(std::move(components)) {}

    void Initialize() override;
    void NotifyGamePlay() override;
    void NotifyGameQuit() override;
    // The names arrive as views, so a service that needs one after the call has to copy the
    // characters.
    void NotifyCustomMetric(std::string_view metric, std::string_view group, Unique unique) override;
    void NotifyCustomMetricValue(std::string_view metric, std::string_view group, float value) override;
    void NotifyBuyEvent(std::string_view currency, int amount, std::string_view itemId) override;
    void NotifyLevelCounterMetric(std::string_view metric, std::string_view levelId, Unique unique) override;
    void NotifyLevelAverageMetric(std::string_view metric, std::string_view levelId, int value, Unique unique) override;
    void NotifyLevelRangedMetric(std::string_view metric, std::string_view levelId, int value, Unique unique) override;
    void NotifyLevelAverageAndRangedMetric(std::string_view metric, std::string_view levelId, int value,
                                           Unique unique) override;

private:
    // Set once by the constructor; the class declares no way to add or remove a service later.
    std::vector<IStatisticService*> m_Components;
};

// Writes the statistics to the log, for a developer who gives it the level `Debug`.
class DummyStatisticsService : public IStatisticService {
public:
    explicit DummyStatisticsService(engine::Logger::Level level) : m_Logger("DummyStatisticsService", level) {}

    void Initialize() override;
    void NotifyGamePlay() override;
    void NotifyGameQuit() override;
    void NotifyCustomMetric(std::string_view metric, std::string_view group, Unique unique) override;
    void NotifyCustomMetricValue(std::string_view metric, std::string_view group, float value) override;
    void NotifyBuyEvent(std::string_view currency, int amount, std::string_view itemId) override;
    void NotifyLevelCounterMetric(std::string_view metric, std::string_view levelId, Unique unique) override;
    void NotifyLevelAverageMetric(std::string_view metric, std::string_view levelId, int value, Unique unique) override;
    void NotifyLevelRangedMetric(std::string_view metric, std::string_view levelId, int value, Unique unique) override;
    void NotifyLevelAverageAndRangedMetric(std::string_view metric, std::string_view levelId, int value,
                                           Unique unique) override;

private:
    // The text goes in as an argument and not as the format itself, so braces in a metric's name
    // or an item's id are not taken for placeholders.
    void Write(std::string_view text) const { m_Logger.Debug("STATS: {0}", text); }

    engine::Logger m_Logger;
};

}  // namespace gui
