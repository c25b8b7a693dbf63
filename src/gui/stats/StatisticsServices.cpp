/*
 * Holds two ways to receive statistics: one passes each call on to a list of other services, the
 * other turns each call into a line of text for `Write`. The composite keeps the order of
 * `m_Components` and hands every service the same arguments. A new kind of metric needs a method
 * in both.
 */
#include "gui/stats/StatisticsServices.h"

namespace gui {

using engine::CompositeFormat;

void CompositeStatisticsService::Initialize() {
    // The components are called one after another in list order, and their entries must not be
    // null. An exception from one leaves the loop, so those after it are not reached; the same
    // holds for the loops below.
    for (IStatisticService* sink : m_Components) sink->Initialize();
}

void CompositeStatisticsService::NotifyGamePlay() {
    for (IStatisticService* sink : m_Components) sink->NotifyGamePlay();
}

void CompositeStatisticsService::NotifyGameQuit() {
    for (IStatisticService* sink : m_Components) sink->NotifyGameQuit();
}

void CompositeStatisticsService::NotifyCustomMetric(std::string_view metric, std::string_view group, Unique unique) {
    // The string views are passed on as they are, so every component reads the caller's text,
    // which need only last for this call.
    for (IStatisticService* sink : m_Components) sink->NotifyCustomMetric(metric, group, unique);
}

void CompositeStatisticsService::NotifyCustomMetricValue(std::string_view metric, std::string_view group, float value) {
    for (IStatisticService* sink : m_Components) sink->NotifyCustomMetricValue(metric, group, value);
}

void CompositeStatisticsService::NotifyBuyEvent(std::string_view currency, int amount, std::string_view itemId) {
    for (IStatisticService* sink : m_Components) sink->NotifyBuyEvent(currency, amount, itemId);
}

void CompositeStatisticsService::NotifyLevelCounterMetric(std::string_view metric, std::string_view levelId,
                                                          Unique unique) {
    // `unique` goes through untouched: whether a metric counts once is left to each component, and
    // nothing is filtered here.
    for (IStatisticService* sink : m_Components) sink->NotifyLevelCounterMetric(metric, levelId, unique);
}

void CompositeStatisticsService::NotifyLevelAverageMetric(std::string_view metric, std::string_view levelId, int value,
                                                          Unique unique) {
    for (IStatisticService* sink : m_Components) sink->NotifyLevelAverageMetric(metric, levelId, value, unique);
}

void CompositeStatisticsService::NotifyLevelRangedMetric(std::string_view metric, std::string_view levelId, int value,
                                                         Unique unique) {
    for (IStatisticService* sink : m_Components) sink->NotifyLevelRangedMetric(metric, levelId, value, unique);
}

void CompositeStatisticsService::NotifyLevelAverageAndRangedMetric(std::string_view metric, std::string_view levelId,
                                                                   int value, Unique unique) {
    for (IStatisticService* sink : m_Components)
        sink->NotifyLevelAverageAndRangedMetric(metric, levelId, value, unique);
}

void DummyStatisticsService::Initialize() {
    Write("Using Dummy Statistics Service");
}

void DummyStatisticsService::NotifyGamePlay() {
    Write("PlayGame");
}

void DummyStatisticsService::NotifyGameQuit() {
    Write("QuitGame");
}

void DummyStatisticsService::NotifyCustomMetric(std::string_view metric, std::string_view group, Unique) {
    // The group is written first, although it is the second parameter: metric "Quit" in group
    // "Option" gives "Option : Quit". The `Unique` argument is ignored, so a metric meant to count
    // once is written on every call.
    Write(CompositeFormat("{0} : {1}", group, metric));
}

void DummyStatisticsService::NotifyCustomMetricValue(std::string_view metric, std::string_view group, float value) {
    Write(CompositeFormat("{0} : {1} = {2}", group, metric, value));
}

void DummyStatisticsService::NotifyBuyEvent(std::string_view currency, int amount, std::string_view itemId) {
    // Currency "Gold", amount 5 and item "hint" give "Achat Gold : 5 for hint".
    Write(CompositeFormat("Achat {0} : {1} for {2}", currency, amount, itemId));
}

void DummyStatisticsService::NotifyLevelCounterMetric(std::string_view metric, std::string_view levelId, Unique) {
    // Here the level id takes the place that the group has in custom metrics: "pack/3 : Reset".
    Write(CompositeFormat("{0} : {1}", levelId, metric));
}

void DummyStatisticsService::NotifyLevelAverageMetric(std::string_view metric, std::string_view levelId, int value,
                                                      Unique) {
    // Nothing is averaged here; each value is written as it comes, such as "pack/3 : NbStars = 3".
    Write(CompositeFormat("{0} : {1} = {2}", levelId, metric, value));
}

void DummyStatisticsService::NotifyLevelRangedMetric(std::string_view metric, std::string_view levelId, int value,
                                                     Unique) {
    Write(CompositeFormat("{0} : {1} = {2}", levelId, metric, value));
}

void DummyStatisticsService::NotifyLevelAverageAndRangedMetric(std::string_view metric, std::string_view levelId,
                                                               int value, Unique) {
    // One line stands for both the average and the range. The text is the same as for either
    // alone, so the output doesn't show which of the three methods was called.
    Write(CompositeFormat("{0} : {1} = {2}", levelId, metric, value));
}

}  // namespace gui
