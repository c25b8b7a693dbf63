/*
 * Checks how log lines are put together: the filling of placeholders, the name and time in front,
 * and the level below which nothing is written. Lines are read back from the bench or from
 * captured console output.
 */
#include "engine/core/Logger.h"

#include <gmock/gmock.h>

#include "engine/core/LogManager.h"
#include "engine/core/Time.h"
#include "engine/support/TestBench.h"

namespace engine {
namespace {

TEST(CompositeFormat, FillsWhatFitsAndLeavesTheRest) {
    EXPECT_EQ(CompositeFormat("{1}-{0}-{1}", 7, "x"), "x-7-x");
    EXPECT_EQ(CompositeFormat("{0} of {1}", 3), "3 of {1}");
    // Doubled braces become single ones. Whatever is not a usable index, even a number too large
    // for any integer type, stays as it stands.
    EXPECT_EQ(CompositeFormat("{{0}} {a} {-1} {99999999999999999999} } {0", 3),
              "{0} {a} {-1} {99999999999999999999} } {0");
    // Text that was filled in is not searched for placeholders again.
    EXPECT_EQ(CompositeFormat("{0}{", "{0}"), "{0}{");
}

TEST(Logger, BearsItsClassesNameAndCanWriteToTheConsole) {
    using namespace std::chrono_literals;
    const test::TestBench bench;
    // The milliseconds are written without leading zeros: 100000 seconds and 5 ms end in "00.5".
    Time::SetUtcNow(std::chrono::system_clock::time_point(100'000s + 5ms));
    LogManager::getLogger<test::TestBench>(Logger::Level::Info).Info("here");
    EXPECT_THAT(bench.Logs().back().message, testing::EndsWith("00.5\tINFO:\tTestBench: here"));

    testing::internal::CaptureStdout();
    Logger("Tool", LogManager::Console, Logger::Level::Debug).Debug("there");
    EXPECT_THAT(testing::internal::GetCapturedStdout(), testing::EndsWith("\tDEBUG:\tTool: there\n"));
}

TEST(Logger, WritesFromItsLevelUpAndSurvivesBraces) {
    const test::TestBench bench;
    const std::size_t linesBefore = bench.Logs().size();
    Logger logger("CardDecoder");
    // A new logger writes errors but no warnings until its level is changed.
    logger.Warn("unheard");
    logger.Error("{0} in {\"a\": {1}}", "x");
    logger.SetLevel(Logger::Level::None);
    logger.Error("unheard");

    ASSERT_EQ(bench.Logs().size(), linesBefore + 1);
    EXPECT_THAT(bench.Logs().back().message, testing::MatchesRegex("[0-9]+\\.[0-9]+\tERROR:\tCardDecoder: x in .*"));
}

}  // namespace
}  // namespace engine
