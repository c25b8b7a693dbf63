#pragma once

#include <cstddef>
#include <list>
#include <memory>
#include <vector>

#include "engine/tasks/Waits.h"

// Waiting for several tasks, or for one with a way out. None of these ends the tasks that it is given.
namespace engine {

// Lets every task end, then throws the failure of the first in the list that has one.
[[nodiscard]] Task<> WhenAll(std::vector<AnyTask> tasks);
// Lets every task end and throws nothing. A failure that nobody then asks its task for is logged.
[[nodiscard]] Task<> WhenSettled(std::vector<AnyTask> tasks);
// The index of the first task to end, in whatever way.
[[nodiscard]] Task<std::size_t> WhenAny(std::vector<AnyTask> tasks);

// For whoever goes on after a failure. Lets the task end, and answers the Error with which it did, if any; whatever
// else it throws, such as an OperationCancelled, is thrown on.
//     if (const auto failure = co_await FailureOf(login.Refresh())) Log::Exception(failure, "refreshing the login");
[[nodiscard]] Task<std::exception_ptr> FailureOf(AnyTask task);

template <class T>
[[nodiscard]] Task<> WhenAll(const std::vector<Task<T>>& tasks) {
    return WhenAll(std::vector<AnyTask>(tasks.begin(), tasks.end()));
}

template <class T>
[[nodiscard]] Task<> WhenSettled(const std::vector<Task<T>>& tasks) {
    return WhenSettled(std::vector<AnyTask>(tasks.begin(), tasks.end()));
}

// The outcome of `task`, or `failure` when `limit` ends first.
template <class T, class Failure>
Task<T> OutcomeBefore(Task<T> task, Task<> limit, Failure failure) {
    co_await WhenAny({task, limit});
    if (!task.IsDone()) throw failure;
    co_return task.Result();
}

// Awaits a task that knows nothing of the token.
template <class T>
[[nodiscard]] Task<T> WithCancellation(Task<T> task, CancellationToken token) {
    if (token.IsCancelled()) return FailedTask<T>(OperationCancelled());
    return OutcomeBefore(std::move(task), WhenCancelled(std::move(token)), OperationCancelled()).WhileWanted();
}

// Throws TimeoutError when the task has not ended after that many seconds of frame time.
template <class T>
[[nodiscard]] Task<T> WithTimeout(Task<T> task, float seconds) {
    return OutcomeBefore(std::move(task), Delay(seconds), TimeoutError("The operation has timed out")).WhileWanted();
}

// Lets tasks through one at a time, in the order in which they asked. It may go before those that wait.
//     const Subscription turn = co_await m_Lock.Acquire();
class TaskLock {
public:
    bool IsTaken() const { return !m_Queue->places.empty(); }

    // The next one goes on when the answer ends.
    [[nodiscard]] Task<Subscription> Acquire(CancellationToken token = {});

private:
    struct Queue {
        std::list<TaskCompletionSource<>> places;
        bool isMovingUp = false;

        void MoveUp();
    };

    static Task<Subscription> AwaitTurn(std::shared_ptr<Queue> queue, CancellationToken token);

    std::shared_ptr<Queue> m_Queue = std::make_shared<Queue>();
};

}  // namespace engine
