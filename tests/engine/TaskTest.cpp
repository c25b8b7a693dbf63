#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "engine/core/ScopeExit.h"
#include "engine/support/TestBench.h"
#include "engine/tasks/Routine.h"
#include "engine/tasks/Waits.h"

namespace {

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using Story = std::vector<std::string>;

Task<int> Inner(Story& story, CancellationToken token) {
    const ScopeExit leave([&story] { story.push_back("inner left"); });
    story.push_back("inner began");
    co_await Delay(1, token);
    co_return 21;
}

Task<int> Outer(Story& story, CancellationToken token) {
    const ScopeExit leave([&story] { story.push_back("outer left"); });
    co_return 2 * co_await Inner(story, token);
}

Task<> FailNextFrame() {
    co_await NextFrame();
    throw FormatError("boom");
}

TEST(Task, StartsAtTheCallAndHandsItsValueUp) {
    Story story;
    test::TestBench bench;
    const Task<int> task = Outer(story, {});
    EXPECT_THAT(story, ElementsAre("inner began"));
    bench.RunFor(0.9f);
    EXPECT_FALSE(task.IsDone());
    bench.RunFor(0.2f);
    EXPECT_EQ(task.Result(), 42);
}

TEST(Task, WaitsBegunInAHookEndAtTheirMomentAndNoSooner) {
    test::TestBench bench;
    std::optional<Task<>> next, end;
    bool endedBeforeDrawing = true;
    bench.AddHooks({.fixedUpdate = {},
                    .update =
                        [&] {
                            if (!next) {
                                next = NextFrame();
                                end = EndOfFrame();
                            }
                        },
                    .onGUI = [&] { endedBeforeDrawing = end->IsDone(); }});
    bench.RunFrames();
    EXPECT_FALSE(endedBeforeDrawing);
    EXPECT_TRUE(end->IsDone());
    EXPECT_FALSE(next->IsDone());
    bench.RunFrames();
    EXPECT_TRUE(next->IsDone());
}

TEST(Task, EndsQuietlyInsideTheCancellationOfAnAncestor) {
    Story story;
    test::TestBench bench;
    std::optional<CancellationSource> owner(std::in_place);
    const CancellationSource linked(owner->Token());
    Outer(story, linked.Token());
    owner.reset();
    EXPECT_THAT(story, ElementsAre("inner began", "inner left", "outer left"));
    EXPECT_THROW(NextFrame(linked.Token()).Result(), OperationCancelled);
    bench.RunFor(2);
}

TEST(Task, AFailureIsLoggedOnlyWhenNobodyLooksAtIt) {
    test::TestBench bench;
    {
        const Task<> watched = WithCancellation(FailNextFrame(), {});
        bench.RunFrames(3);
        EXPECT_THROW(watched.Result(), FormatError);
    }
    EXPECT_THAT(bench.TakeErrors(), IsEmpty());
    FailNextFrame();
    bench.RunFrames(3);
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("boom")));
}

Task<> AwaitAnswer(Task<std::string> answer, Story& story) {
    story.push_back(co_await answer);
}

TEST(Task, ACompletionSourceResumesEveryWaiterOnce) {
    Story story;
    const TaskCompletionSource<std::string> source;
    AwaitAnswer(source.GetTask(), story);
    AwaitAnswer(source.GetTask(), story);
    source.SetResult("yes");
    source.SetResult("no");
    AwaitAnswer(source.GetTask(), story);
    EXPECT_THAT(story, ElementsAre("yes", "yes", "yes"));
}

TEST(Task, TheEndOfTheProgramFreesWhatStillWaits) {
    Story story;
    test::TestBench bench;
    Outer(story, {});
    bench.Restart();
    bench.RunFor(2);
    EXPECT_THAT(story, ElementsAre("inner began", "inner left", "outer left"));
}

Routine Count(int& counter, int steps) {
    for (int step = 0; step < steps; ++step) {
        ++counter;
        co_yield NextStep{};
    }
}

Routine CountRestAndFail(int& counter) {
    co_yield Count(counter, 2);
    co_yield WaitForSeconds{1};
    throw FormatError("boom");
}

TEST(Routine, RunsOnlyAsItsOwnerStepsIt) {
    test::TestBench bench;
    int counter = 0;
    Routine routine = CountRestAndFail(counter);
    for (const int expected : {0, 1, 2, 2, 2, 2}) {
        EXPECT_EQ(counter, expected);
        EXPECT_TRUE(routine.Step());
    }
    bench.RunFor(1.1f);
    EXPECT_THROW(routine.Step(), FormatError);
    EXPECT_FALSE(routine.Step());
}

TEST(Routine, OnTheLoopItStepsOnceAFrameUntilCancelled) {
    test::TestBench bench;
    int counter = 0;
    CancellationSource owner;
    RunRoutine(Count(counter, 100), owner.Token());
    EXPECT_EQ(counter, 1);
    bench.RunFrames();
    const int before = counter;
    bench.RunFrames(5);
    owner.Cancel();
    bench.RunFrames(5);
    EXPECT_EQ(counter, before + 5);
}

}  // namespace
