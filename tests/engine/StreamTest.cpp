/*
 * Checks streams of values, from one-off ones to Subject and Watched, which are told their values
 * from outside. Most tests listen through the fixture, which writes all that arrives into one
 * string, so that order, end and errors are compared at a glance. Nothing is produced before
 * somebody subscribes, and a Subscription that is cancelled or destroyed hears no more. Where time
 * matters, the bench moves it on.
 */
#include <gmock/gmock.h>

#include "engine/support/TestBench.h"
#include "engine/tasks/Debounced.h"
#include "engine/tasks/Subject.h"

namespace {

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

class Streams : public testing::Test {
protected:
    // Writes each value, "." for the end and "!" for an error.
    Subscription Listen(const Stream<int>& stream) {
        return stream.Subscribe([this](int value) { heard += std::to_string(value); },
                                [this](std::exception_ptr) { heard += "!"; }, [this] { heard += "."; });
    }

    // Declared first and so destroyed last, as handlers may still write to it while the others go.
    std::string heard;
    Subject<int> subject;
    test::TestBench bench;
};

// Throws for odd numbers, to show that an exception inside Map becomes the error of the stream.
int Halve(int value) {
    if (value % 2 != 0) throw ArgumentError("odd");
    return value / 2;
}

TEST_F(Streams, EndOnceAndThenWithdrawTheirWork) {
    // Goes on talking after the end, which must not be heard. It has also ended before it returns
    // its Subscription, and that has to be run all the same.
    const auto talksOn = [this](Observer<int> observer) {
        observer.Next(1);
        observer.Complete();
        observer.Next(2);
        observer.Fail(Error("late"));
        return Subscription([this] { heard += " withdrawn"; });
    };
    const std::pair<Stream<int>, const char*> cases[] = {
        {Stream<int>::Create(talksOn), "1. withdrawn"},
        {Stream<int>::Create([](Observer<int>) -> Subscription { throw Error("at once"); }), "!"},
        {Stream<int>::Just(8).Map(Halve), "4."},
        {Stream<int>::Just(7).Map(Halve), "!"},
        {Stream<int>::Fail(Error("no")).Finally([this] { heard += " finally"; }), "! finally"},
        {Stream<int>::FromTask([](CancellationToken) { return CompletedTask(5); }), "5."},
        {Stream<int>::FromTask([](CancellationToken) { return FailedTask<int>(Error("no")); }), "!"},
    };
    EXPECT_EQ(heard, "") << "nothing happens before somebody listens";
    for (const auto& [stream, expected] : cases) {
        const Subscription listening = Listen(stream);
        // Compared while listening still lives, so " withdrawn" and " finally" come from the end
        // of the stream and not from letting go of it.
        EXPECT_EQ(std::exchange(heard, ""), expected);
    }
}

TEST_F(Streams, LettingGoCancelsTheTaskAndHearsNoMore) {
    CancellationToken given;
    // Keeps a copy of the token, so that the test can see it cancelled later.
    const auto waiting = Stream<>::FromTask([&](CancellationToken token) { return Delay(1, given = token); });
    Subscription listening = Listen(waiting.Map([](Unit) { return 1; }).Finally([this] { heard += "finally"; }));
    listening.Cancel();
    // Well past the delay of one second: neither a value nor an end or error arrives any more.
    bench.RunFor(2);
    EXPECT_TRUE(given.IsCancelled());
    EXPECT_EQ(heard, "finally");
}

TEST_F(Streams, AnErrorWithoutAHandlerIsLogged) {
    // The empty braces are a handler for values that does nothing, and none is given for errors.
    Stream<int>::Fail(Error("boom")).Add(bench, {});
    EXPECT_THAT(bench.TakeErrors(), ElementsAre(HasSubstr("boom")));
}

TEST_F(Streams, FirstAndLastAreTasksThatListenOnlyWhileTheyAreWanted) {
    CancellationSource source;
    // One task is cancelled through its token and the other dropped at once. Both have to take
    // their listener off the subject.
    const Task<int> cancelled = subject.First(source.Token());
    source.Cancel();
    (void)subject.Last();
    EXPECT_FALSE(subject.HasListeners());
    EXPECT_THROW(cancelled.Result(), OperationCancelled);

    const Task<int> first = subject.First(), last = subject.Last();
    subject.Next(1);
    subject.Next(2);
    EXPECT_EQ(first.Result(), 1);
    // Last cannot know its value before the end, while First was done with the 1.
    EXPECT_FALSE(last.IsDone());
    subject.Complete();
    EXPECT_EQ(last.Result(), 2);
    // The subject has ended, so no first value can come, and the task fails without waiting.
    EXPECT_THROW(subject.First().Result(), InvalidOperationError);
}

TEST_F(Streams, ASubjectsHandlersMayChangeWhoListensAndDestroyIt) {
    auto mortal = std::make_unique<Subject<int>>();
    Subscription second, late;
    mortal->Add(bench, [&](int value) {
        // At 1, second is cancelled before its turn and hears nothing, and late joins too late for
        // that value. At 2 the subject is destroyed in the middle of telling it, yet late still
        // gets the 2.
        second.Cancel();
        if (value == 1) late = Listen(*mortal);
        if (value == 2) mortal.reset();
    });
    second = Listen(*mortal);
    mortal->Next(1);
    mortal->Next(2);
    EXPECT_EQ(heard, "2");
}

TEST_F(Streams, AWatchedValueTellsWhatItIsAndLeavesNobodyWithAnOlderOne) {
    Watched<int> level(1);
    // Changes the value while it is being told. At 9 it sets 5, and the listener after it gets the
    // 5 alone. Setting 1 again tells nobody, so 1, 2 and 5 remain.
    level.Add(bench, [&](int value) { level.Set(std::min(value, 5)); });
    const Subscription listening = Listen(level);
    for (const int value : {1, 2, 9}) level.Set(value);
    EXPECT_EQ(heard, "125");
}

TEST_F(Streams, ADebouncedHandlerActsOnceAfterTheLastOfABurst) {
    subject.Add(bench, Debounced(bench, 0.2f, [this](int value) { heard += std::to_string(value); }));
    for (const int value : {1, 2, 3}) {
        subject.Next(value);
        // Shorter than the 0.2 seconds of the wait, so each value starts it anew. After the 3 only
        // 0.15 seconds have passed, and nothing has been heard yet.
        bench.RunFor(0.15f);
    }
    EXPECT_EQ(heard, "");
    bench.RunFor(1);
    EXPECT_EQ(heard, "3");
}

}  // namespace
