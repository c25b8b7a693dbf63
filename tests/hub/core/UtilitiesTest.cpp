// Small helpers of the hub.

#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/support/TestBench.h"
#include "hub/core/DateTimeExtensions.h"
#include "hub/core/Extensions.h"

namespace {

using namespace engine;
using namespace hub;
using namespace std::chrono_literals;
using profiles::DateTime;
using profiles::DateTimeKind;

TEST(UtilitiesTest, ANameIsCutBetweenItsLetters) {
    struct Row {
        std::string name;
        int length;
        std::string shown;
    };
    const Row rows[] = {{"Annabelle", 4, "Anna…"}, {"Anna", 4, "Anna"}, {"Åse", 2, "Ås…"}, {"a🐢b", 2, "a…"}};
    for (const Row& row : rows) EXPECT_EQ(StringExtensions::Truncate(row.name, row.length), row.shown);
}

TEST(UtilitiesTest, ShufflingReachesEveryOrderAndLosesNothing) {
    std::map<std::vector<int>, int> orders;
    for (int i = 0; i < 600; ++i) {
        std::vector<int> list{1, 2, 3};
        ListExtensions::Shuffle(list);
        ++orders[list];
    }
    ASSERT_EQ(orders.size(), 6u);
    for (const auto& [order, count] : orders) EXPECT_GT(count, 60);

    std::vector<int> none;
    EXPECT_THROW(ListExtensions::GetRandomElement(none), ArgumentError);
}

Task<> AddLater(Task<> go, std::vector<int>* done, int number) {
    co_await go;
    done->push_back(number);
}

TEST(UtilitiesTest, AnActionLetsItsTaskRunOn) {
    const test::TestBench bench;
    const TaskCompletionSource<> go;
    std::vector<int> done;
    const auto act = AsyncTaskHelper::Action<int>([&](int number) { return AddLater(go.GetTask(), &done, number); });
    act(1);
    act(2);
    EXPECT_THAT(done, testing::IsEmpty());
    go.SetResult();
    EXPECT_THAT(done, testing::ElementsAre(1, 2));
}

TEST(UtilitiesTest, ServersCountMillisecondsInUtc) {
    setenv("TZ", "Europe/Oslo", 1);
    tzset();
    const DateTime utc{DateTimeExtensions::kUnixEpoch + 1500us, DateTimeKind::Utc};
    EXPECT_EQ(DateTimeExtensions::ToUnixTimestampMilliseconds(utc), 1);

    // Two o'clock on a summer's day there.
    const DateTime local = DateTimeExtensions::UnixTimeStampToDateTime(1'720'008'000'000);
    EXPECT_EQ(local.ToInvariantString(), "07/03/2024 14:00:00");
    EXPECT_EQ(DateTimeExtensions::ToUnixTimestampMilliseconds(local), 1'720'008'000'000);
    EXPECT_EQ(DateTimeExtensions::ToUnixTimestampMilliseconds({local.clock}), 1'720'008'000'000);
    unsetenv("TZ");
    tzset();
}

}  // namespace
