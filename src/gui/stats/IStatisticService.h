#pragma once

#include <string_view>

namespace gui {

// Whether a metric counts once for each player, or every time.
enum class Unique { No, Yes };

// Where play statistics go. The game ships without one that keeps or sends them.
class IStatisticService {
public:
    virtual ~IStatisticService() = default;

    virtual void Initialize() = 0;
    virtual void NotifyGamePlay() = 0;
    virtual void NotifyGameQuit() = 0;
    virtual void NotifyCustomMetric(std::string_view metric, std::string_view group, Unique unique) = 0;
    virtual void NotifyCustomMetricValue(std::string_view metric, std::string_view group, float value) = 0;
    virtual void NotifyBuyEvent(std::string_view currency, int amount, std::string_view itemId) = 0;
    virtual void NotifyLevelCounterMetric(std::string_view metric, std::string_view levelId, Unique unique) = 0;
    virtual void NotifyLevelAverageMetric(std::string_view metric, std::string_view levelId, int value,
                                          Unique unique) = 0;
    virtual void NotifyLevelRangedMetric(std::string_view metric, std::string_view levelId, int value,
                                         Unique unique) = 0;
    virtual void NotifyLevelAverageAndRangedMetric(std::string_view metric, std::string_view levelId, int value,
                                                   Unique unique) = 0;
};

}  // namespace gui
