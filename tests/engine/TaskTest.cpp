/*
 * Checks coroutine tasks, the ways to combine them, the TaskLock and the Routine. A task runs from
 * its call to its first wait, and the loop of the bench resumes it as frame time passes, so the
 * tests decide when anything happens. Cancelling, the end of an owner and a restart of the bench
 * all have to unwind what waits. Many tests pass a pointer to a Story, where the coroutines note
 * what they reach.
 */
#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "engine/core/ScopeExit.h"
#include "engine/support/TestBench.h"
#include "engine/tasks/Combine.h"
#include "engine/tasks/Routine.h"
#include "engine/tasks/Waits.h"

namespace {

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using Story = std::vector<std::string>;

Task<int> Inner(Story* story, CancellationToken token) {
    // Runs however the coroutine is left: by its value, by an exception, or because its frame is
    // freed while it waits.
    const ScopeExit leave([story] { story->push_back("inner left"); });
    story->push_back("inner began");
    co_await Delay(1, token);
    co_return 21;
}

Task<int> Outer(Story* story, CancellationToken token) {
    const ScopeExit leave([story] { story->push_back("outer left"); });
    co_return 2 * co_await Inner(story, token);
}

Task<> FailNextFrame() {
    co_await NextFrame();
    throw FormatError("boom");
}

TEST(Task, StartsAtTheCallAndHandsItsValueUp) {
    // Declared before the bench, so that it outlives coroutines that are freed with the bench and
    // still write to it.
    Story story;
    test::TestBench bench;
    const Task<int> task = Outer(&story, {});
    EXPECT_THAT(story, ElementsAre("inner began"));
    // The delay is one second: 0.9 is too little, and 0.9 with 0.2 is enough.
    bench.RunFor(0.9f);
    EXPECT_FALSE(task.IsDone());
    bench.RunFor(0.2f);
    EXPECT_EQ(task.Result(), 42);
}

TEST(Task, WaitsBegunInAHookEndAtTheirMomentAndNoSooner) {
    test::TestBench bench;
    std::optional<Task<>> next, end;
    // Starts as true, so that the test fails if the drawing hook is not run at all.
    bool endedBeforeDrawing = true;
    bench.AddHooks({.fixedUpdate = {},
                    .update =
                        [&] {
                            // Begins both waits in the first update and leaves them alone in later
                            // frames.
                            if (!next) {
                                next = NextFrame();
                                end = EndOfFrame();
                            }
                        },
                    .onGUI = [&] { endedBeforeDrawing = end->IsDone(); }});
    bench.RunFrames();
    // EndOfFrame has to come after the drawing of the same frame, and NextFrame not before the
    // frame after it.
    EXPECT_FALSE(endedBeforeDrawing);
    EXPECT_TRUE(end->IsDone());
    EXPECT_FALSE(next->IsDone());
    bench.RunFrames();
    EXPECT_TRUE(next->IsDone());
}

TEST(Task, EndsQuietlyInsideTheCancellationOfAnAncestor) {
    Story story;
    test::TestBench bench;
    // Optional, so that the test can destroy the source early, which cancels its token and with it
    // the linked one.
    std::optional<CancellationSource> owner(std::in_place);
    const CancellationSource linked(owner->Token());
    Outer(&story, linked.Token());
    owner.reset();
    // Both coroutines have ended inside the reset, without a frame in between, and the inner one
    // first.
    EXPECT_THAT(story, ElementsAre("inner began", "inner left", "outer left"));
    // A token that is already cancelled ends the wait at once.
    EXPECT_THROW(NextFrame(linked.Token()).Result(), OperationCancelled);
    // Runs past the delay, to show that its end does not wake a coroutine that has gone.
    bench.RunFor(2);
}

TEST(Task, AFailureIsLoggedOnlyWhenNobodyLooksAtIt) {
    test::TestBench bench;
    {
        const Task<> watched = WithCancellation(FailNextFrame(), {});
        bench.RunFrames(3);
        // Asking for the result counts as looking at the failure, so it is not logged as well.
        EXPECT_THROW(watched.Result(), FormatError);
    }
    EXPECT_THAT(bench.TakeErrors(), IsEmpty());
    // Drops its task at once. Nobody can ask for this failure any more, so it goes to the log.
    FailNextFrame();
    bench.RunFrames(3);
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("boom")));
}

Task<> AwaitAnswer(Task<std::string> answer, Story* story) {
    story->push_back(co_await answer);
}

TEST(Task, ACompletionSourceResumesEveryWaiterOnce) {
    Story story;
    const TaskCompletionSource<std::string> source;
    AwaitAnswer(source.GetTask(), &story);
    AwaitAnswer(source.GetTask(), &story);
    source.SetResult("yes");
    // The first answer stands, and the second is ignored without an error. Who comes later gets
    // the first at once.
    source.SetResult("no");
    AwaitAnswer(source.GetTask(), &story);
    EXPECT_THAT(story, ElementsAre("yes", "yes", "yes"));
}

TEST(Task, TheEndOfTheProgramFreesWhatStillWaits) {
    Story story;
    test::TestBench bench;
    Outer(&story, {});
    // Frees the waiting coroutines, which runs their ScopeExits. The two seconds after it must add
    // nothing to the story.
    bench.Restart();
    bench.RunFor(2);
    EXPECT_THAT(story, ElementsAre("inner began", "inner left", "outer left"));
}

// Takes the tasks by value, so that they live in the frame of the coroutine as long as it waits.
Task<> AwaitBoth(Task<> one, Task<> other) {
    co_await WhenAll({one, other});
}

TEST(Task, TheEndOfTheProgramLogsNoFailureThatSomebodyStillWaitedToHear) {
    test::TestBench bench;
    // One task has failed already, but WhenAll still waits for the delay and has not passed the
    // failure on when the restart comes.
    AwaitBoth(FailedTask(Error("no")), Delay(5));
    bench.Restart();
}

Task<std::unique_ptr<int>> Wrap(int value) {
    co_await NextFrame();
    co_return std::make_unique<int>(value);
}

TEST(Task, AValueThatCannotBeCopiedIsGivenOutOnce) {
    test::TestBench bench;
    // The value has to be moved through the time limit as well, since a unique_ptr has no copy.
    const auto task = WithTimeout(Wrap(7), 1);
    bench.RunFrames(2);
    EXPECT_EQ(*task.Result(), 7);
    // The first call took the value out, and a second one gets an error, not an empty pointer.
    EXPECT_THROW(task.Result(), InvalidOperationError);
}

TEST(Task, WhenAllLetsEveryTaskEndAndWhenAnyOnlyTheFirst) {
    test::TestBench bench;
    // The first ends after a second, the second fails in the next frame, and the third has failed
    // from the start.
    const std::vector<AnyTask> tasks{Delay(1), FailNextFrame(), FailedTask<int>(IOError())};
    const Task<> all = WhenAll(tasks), settled = WhenSettled(tasks);
    const Task<std::size_t> any = WhenAny({tasks[0], tasks[1]});
    bench.RunFor(0.5f);
    // A failure counts as an end, too. The answer is the place in the list given to WhenAny.
    EXPECT_EQ(any.Result(), 1u);
    EXPECT_FALSE(all.IsDone() || settled.IsDone());
    bench.RunFor(1);
    // The failure thrown is the first in the order of the list, not in time: the IOError was there
    // earlier.
    EXPECT_THROW(all.Result(), FormatError);
    EXPECT_NO_THROW(settled.Result());
}

TEST(Task, FailureOfAnswersErrorsAndThrowsWhatIsNone) {
    test::TestBench bench;
    const auto failed = FailureOf(FailNextFrame());
    const auto fine = FailureOf(NextFrame());
    const auto cancelled = FailureOf(FailedTask(OperationCancelled()));
    bench.RunFrames(2);
    // An error is handed over as a value, and success as an empty one. A cancellation is no error
    // and is thrown on.
    EXPECT_TRUE(FindError<FormatError>(failed.Result()));
    EXPECT_FALSE(fine.Result());
    EXPECT_THROW(cancelled.Result(), OperationCancelled);
}

// It takes the address sanitiser to be sure of this one.
TEST(Task, WhoWaitedForTwoIsNotWokenAgainByTheOther) {
    test::TestBench bench;
    const TaskCompletionSource<int> answer;
    const Task<int> timed = WithTimeout(answer.GetTask(), 1);
    answer.SetResult(7);  // Inside this call the time limit is dropped, and so ends too.
    // Goes past the limit of one second. Were the limit still attached, it would resume a
    // coroutine that has ended.
    bench.RunFor(2);
    EXPECT_EQ(timed.Result(), 7);
}

TEST(Task, TimeRunsOutInFrameTime) {
    test::TestBench bench;
    CancellationSource source;
    source.CancelAfter(1);
    // Two tasks wait for this one with limits of their own. Neither ends it when it gives up, so
    // it is done after 0.9, 0.2 and 1 seconds.
    const Task<> slow = Delay(2);
    const Task<> timed = WithTimeout(slow, 1), cancelled = WithCancellation(slow, source.Token());
    bench.RunFor(0.9f);
    EXPECT_FALSE(timed.IsDone() || cancelled.IsDone());
    bench.RunFor(0.2f);
    EXPECT_THROW(timed.Result(), TimeoutError);
    EXPECT_THROW(cancelled.Result(), OperationCancelled);
    bench.RunFor(1);
    EXPECT_NO_THROW(slow.Result());
}

// The body does not use the owner, but when the owner ends, so does the coroutine.
Task<> TakeATurn(const Owner&, TaskLock* lock, Story* story, std::string name, CancellationToken token = {}) {
    // The lock is held as long as this object lives, so it is given back when the coroutine ends
    // in any way.
    const Subscription turn = co_await lock->Acquire(token);
    story->push_back(name);
    co_await Delay(1);
}

TEST(TaskLock, LetsThroughInOrderAndPassesOverThoseWhoHaveGone) {
    Story story;
    TaskLock lock;
    test::TestBench bench;
    Owner holder, waiter;
    CancellationSource impatient;
    TakeATurn(holder, &lock, &story, "first");
    TakeATurn(waiter, &lock, &story, "ended");
    TakeATurn(bench, &lock, &story, "cancelled", impatient.Token());
    TakeATurn(bench, &lock, &story, "second");
    TakeATurn(bench, &lock, &story, "third");
    waiter.End();
    impatient.Cancel();
    // Ending those who wait frees nothing, as the first still holds the lock.
    EXPECT_THAT(story, ElementsAre("first"));
    // Gives back the lock in the middle of the holder's delay. The two who have gone are passed
    // over, and "second" gets its turn within this call.
    holder.End();
    EXPECT_THAT(story, ElementsAre("first", "second"));
    // "second" and "third" hold the lock for a second each, so after 2.5 it is free.
    bench.RunFor(2.5f);
    EXPECT_THAT(story, ElementsAre("first", "second", "third"));
    EXPECT_FALSE(lock.IsTaken());
}

Routine Count(int& counter, int steps) {
    for (int step = 0; step < steps; ++step) {
        // Counts before it pauses, so one step is enough to see the first count.
        ++counter;
        co_yield NextStep{};
    }
}

Routine CountRestAndFail(int& counter) {
    // Runs the inner routine to its end, one step of it for each step of the outer one.
    co_yield Count(counter, 2);
    co_yield WaitForSeconds{1};
    throw FormatError("boom");
}

Task<> CountInTurn(TaskLock* lock, int* count) {
    const Subscription turn = co_await lock->Acquire();
    ++*count;
}

TEST(TaskLock, ALongQueueNeedsNoDeepStack) {
    // Each turn frees the lock for the next. If that resumed the next inside the call of the last,
    // 20,000 of them would pile up on the stack.
    constexpr int kWaiting = 20'000;
    test::TestBench bench;
    TaskLock lock;
    int count = 0;
    Subscription first = lock.Acquire().Result();
    for (int each = 0; each < kWaiting; ++each) CountInTurn(&lock, &count);
    // The whole queue runs inside this call, so the count is complete without a frame.
    first.Cancel();
    EXPECT_EQ(count, kWaiting);
}

TEST(Routine, RunsOnlyAsItsOwnerStepsIt) {
    test::TestBench bench;
    int counter = 0;
    Routine routine = CountRestAndFail(counter);
    // Nothing runs before the first step. Two steps count, and the others leave the counter at 2:
    // no frame passes in this loop, so the wait of one second goes on.
    for (const int expected : {0, 1, 2, 2, 2, 2}) {
        EXPECT_EQ(counter, expected);
        EXPECT_TRUE(routine.Step());
    }
    bench.RunFor(1.1f);
    EXPECT_THROW(routine.Step(), FormatError);
    // After it has failed the routine is over, and further steps do nothing.
    EXPECT_FALSE(routine.Step());
}

TEST(Routine, OnTheLoopItStepsOnceAFrameUntilCancelled) {
    test::TestBench bench;
    int counter = 0;
    CancellationSource owner;
    RunRoutine(bench, Count(counter, 100), owner.Token());
    // The first step is taken inside the call.
    EXPECT_EQ(counter, 1);
    bench.RunFrames();
    // Taken after one frame, so that the count of five does not depend on whether the frame of the
    // call steps again.
    const int before = counter;
    bench.RunFrames(5);
    owner.Cancel();
    bench.RunFrames(5);
    EXPECT_EQ(counter, before + 5);
}

}  // namespace
