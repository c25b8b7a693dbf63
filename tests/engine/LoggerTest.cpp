#include "engine/core/Logger.h"

#include <gmock/gmock.h>

#include "engine/support/TestBench.h"

namespace engine {
namespace {

TEST(CompositeFormat, FillsWhatFitsAndLeavesTheRest) {
    EXPECT_EQ(CompositeFormat("{1}-{0}-{1}", 7, "x"), "x-7-x");
    EXPECT_EQ(CompositeFormat("{0} of {1}", 3), "3 of {1}");
    EXPECT_EQ(CompositeFormat("{{0}} {a} {-1} {99999999999999999999} } {0", 3),
              "{0} {a} {-1} {99999999999999999999} } {0");
    EXPECT_EQ(CompositeFormat("{0}{", "{0}"), "{0}{");
}

TEST(Logger, WritesFromItsLevelUpAndSurvivesBraces) {
    const test::TestBench bench;
    const std::size_t linesBefore = bench.Logs().size();
    Logger logger("CardDecoder");
    logger.Warn("unheard");
    logger.Error("{0} in {\"a\": {1}}", "x");
    logger.SetLevel(Logger::Level::None);
    logger.Error("unheard");

    ASSERT_EQ(bench.Logs().size(), linesBefore + 1);
    EXPECT_THAT(bench.Logs().back().message, testing::MatchesRegex("[0-9]+\\.[0-9]+\tERROR:\tCardDecoder: x in .*"));
}

}  // namespace
}  // namespace engine
