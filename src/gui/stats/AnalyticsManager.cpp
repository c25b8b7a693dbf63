/*
 * Turns game events into metrics for `GamingStatsManager` and times the open level. At most one
 * level is open; entering another closes it first. A pause is taken out by moving the level's
 * start time forward on resuming, so that ending a level needs just one subtraction.
 */
#include "gui/stats/AnalyticsManager.h"

#include <fmt/core.h>

#include <algorithm>
#include <utility>

#include "engine/app/Application.h"
#include "engine/core/Time.h"
#include "engine/scene/Scenes.h"
#include "gui/stats/GamingStatsManager.h"

namespace gui {
namespace {

using namespace engine;

constexpr std::string_view kDesignGroup = "Design";

}  // namespace

void AnalyticsManager::Initialize() {
    m_PauseSubscription = Application::PauseChanged().Subscribe([this](bool paused) { OnPause(paused); });
}

void AnalyticsManager::SendEvent(std::string_view name) {
    m_Stats.LogCustom(name, kDesignGroup);
}

void AnalyticsManager::SendEventValue(std::string_view name, float value) {
    m_Stats.LogCustomValue(name, kDesignGroup, value);
}

void AnalyticsManager::UseAButton(std::string_view button) {
    SendEvent(fmt::format("{}:ButtonUse:{}", Scenes::Active().Name(), button));
}

void AnalyticsManager::BuyItem(std::string_view currency, int amount, std::string_view itemId) {
    m_Stats.LogBuyEvent(currency, amount, itemId);
}

void AnalyticsManager::EnterALevel(std::string_view game, std::string_view chapter, std::string_view level) {
    // Must come before the assignment below, which would overwrite the old level unreported.
    FailCurrentLevel();
    m_CurrentLevel = {fmt::format("{}:{}:{}", game, chapter, level), Time::RealTime()};
    m_Stats.LogCustom(m_CurrentLevel->name, "ProgressionStart");
}

void AnalyticsManager::EndCurrentLevel(std::string_view outcome) {
    // Emptying the field as it is read means a second call, or one with no open level, reports
    // nothing.
    if (const auto level = std::exchange(m_CurrentLevel, std::nullopt)) {
        m_Stats.LogCustomValue(level->name, outcome, Time::RealTime() - level->startTime);
    }
}

void AnalyticsManager::OnPause(bool paused) {
    const float now = Time::RealTime();
    if (paused) {
        // A repeated pause message keeps the earlier start.
        m_PauseStartTime = m_PauseStartTime.value_or(now);
    } else if (const auto pauseStart = std::exchange(m_PauseStartTime, std::nullopt); pauseStart && m_CurrentLevel) {
        // Entered at 10, paused at 30 and resumed at 50, a level's start moves to 30. `max` covers
        // a level entered during the pause: entered at 40, it moves to 50, not beyond.
        m_CurrentLevel->startTime += now - std::max(*pauseStart, m_CurrentLevel->startTime);
    }
}

}  // namespace gui
