/*
 * Checks the wording of the statistics by reading it back from the log. Calls go to the stats
 * manager, partly by way of AnalyticsManager, then through the composite to a dummy sink, whose
 * log lines Reported collects. The level named in NotifyLevelStart is remembered and put before
 * the lines that follow.
 */
#include <gmock/gmock.h>

#include "engine/app/Application.h"
#include "engine/scene/Scenes.h"
#include "engine/support/TestBench.h"
#include "gui/stats/AnalyticsManager.h"
#include "gui/stats/GamingStatsManager.h"
#include "gui/stats/StatisticsServices.h"
#include "gui/support/KitServices.h"

namespace {

using namespace engine;
using namespace gui;
using testing::ElementsAre;

class Statistics : public testing::Test {
protected:
    // Returns what follows the mark in each log line and skips lines without it, so other logging
    // does not disturb the checks.
    std::vector<std::string> Reported() const {
        constexpr std::string_view kMark = "STATS: ";
        std::vector<std::string> lines;
        for (const LogEntry& entry : bench.Logs()) {
            const std::size_t mark = entry.message.find(kMark);
            if (mark != std::string::npos) lines.push_back(entry.message.substr(mark + kMark.size()));
        }
        return lines;
    }

    // The order of these members matters: the services need the bench, the composite points to the
    // sink, and the manager is built on the composite.
    test::TestBench bench;
    DummyStatisticsService sink{Logger::Level::Debug};
    CompositeStatisticsService composite{{&sink}};
    GamingStatsManager stats{composite, test::StartKitServices().Resolve<AppStatusManager>()};
};

TEST_F(Statistics, ALevelIsReportedUnderItsIdInWholeNumbers) {
    // No level has started yet, so the id in this line is empty.
    stats.NotifyLevelQuit();
    stats.NotifyLevelStart("Game", "1-04");
    // Fractions are cut off, not rounded: 12.3456 s becomes 12345 ms and 0.875 becomes 87 percent.
    stats.NotifyLevelEnd(
        {.moves = 4, .seconds = 12.3456f, .simplification = 0.875f, .stars = 2, .noUselessMoves = true});
    EXPECT_THAT(Reported(),
                ElementsAre(" : Level::Quit", " : Level:Game/1-04:Start", "Game/1-04 : End", "Game/1-04 : NbMoves = 4",
                            "Game/1-04 : TimeMillis = 12345", "Game/1-04 : PercentSimplification = 87",
                            "Game/1-04 : NbStars = 2", "Game/1-04 : NoUselessMoves"));
}

TEST_F(Statistics, WhatElseAScreenTellsReachesEverySinkUnderItsOwnWords) {
    AnalyticsManager analytics(stats);
    composite.Initialize();
    stats.NotifyLevelStart("Game", "1-04");
    stats.NotifyLevelReset({.moves = 3, .seconds = 2, .simplification = 0.5f});
    // An id given here takes the place of the current level's for this one line.
    stats.LogLevelAverage("NbHints", 2, Unique::No, "Game/1-05");
    analytics.UseAButton("Play");
    analytics.SendEventValue("Volume", 0.5f);
    analytics.BuyItem("coins", 5, "hat");
    stats.NotifyGameQuit();
    EXPECT_THAT(Reported(),
                ElementsAre("Using Dummy Statistics Service", " : Level:Game/1-04:Start", "Game/1-04 : Reset",
                            "Game/1-04 : ResetNbMoves = 3", "Game/1-04 : ResetTimeMillis = 2000",
                            "Game/1-04 : ResetPercentSimplification = 50", "Game/1-05 : NbHints = 2",
                            "Design : " + Scenes::Active().Name() + ":ButtonUse:Play", "Design : Volume = 0.5",
                            "Achat coins : 5 for hat", "Option : Quit", "QuitGame"));
}

TEST_F(Statistics, APauseDoesNotCountAsTimeInTheLevel) {
    AnalyticsManager analytics(stats);
    analytics.Initialize();
    analytics.EnterALevel("g", "c", "l");
    bench.RunFrameOf(2);
    Application::PauseChanged()(true);
    // These 5 s fall within the pause, so the level's time is 2 + 1 = 3.
    bench.RunFrameOf(5);
    Application::PauseChanged()(false);
    bench.RunFrameOf(1);
    analytics.WinCurrentLevel();
    // The level has already been won, so this reports nothing.
    analytics.FailCurrentLevel();
    EXPECT_THAT(Reported(), ElementsAre("ProgressionStart : g:c:l", "ProgressionComplete : g:c:l = 3"));
}

}  // namespace
