/*
 * Builds the combined waits on one awaiter that resumes when any of its tasks ends, whatever the
 * outcome. The coroutines take their tasks by value, which keeps them alive while the awaiter
 * holds bare pointers. Failures are looked at only afterwards, where a function reports them. The
 * lock is a queue of places whose front has the turn.
 */
#include "engine/tasks/Combine.h"

#include <algorithm>
#include <utility>

namespace engine {

// Waits until one of some tasks has ended, without looking at its outcome. The waiter must hold the tasks.
class FirstToEnd : public std::suspend_always {
public:
    explicit FirstToEnd(std::span<const AnyTask> tasks) {
        for (const AnyTask& task : tasks) m_Awaited.push_back(task.m_State.get());
    }

    template <class Waiter>
    bool await_suspend(std::coroutine_handle<Waiter> waiter) {
        return waiter.promise().Suspend(m_Awaited, m_Place);
    }

private:
    std::vector<TaskStateBase*> m_Awaited;
    Continuation m_Place;
};

namespace {

Task<> AwaitEach(std::vector<AnyTask> tasks) {
    // One after another is enough: the loop is through only when the slowest has ended.
    for (const AnyTask& task : tasks) co_await FirstToEnd({&task, 1});
}

Task<> AwaitEachAndThrow(std::vector<AnyTask> tasks) {
    co_await WhenSettled(tasks);
    std::exception_ptr first;
    for (const AnyTask& task : tasks) {
        // Asks every task, even after the first failure is found, because a failure nobody asks
        // for is logged.
        const std::exception_ptr failure = task.Failure();
        if (!first) first = failure;
    }
    if (first) std::rethrow_exception(first);
}

Task<std::size_t> AwaitFirst(std::vector<AnyTask> tasks) {
    if (tasks.empty()) throw ArgumentError("There is no task to wait for");
    co_await FirstToEnd(tasks);
    // If several are done by now, the lowest index wins.
    co_return std::ranges::find_if(tasks, &AnyTask::IsDone) - tasks.begin();
}

Task<std::exception_ptr> AwaitFailure(AnyTask task) {
    co_await FirstToEnd({&task, 1});
    const std::exception_ptr failure = task.Failure();
    if (failure && !ErrorAs<Error>(failure)) std::rethrow_exception(failure);
    co_return failure;
}

}  // namespace

Task<> WhenAll(std::vector<AnyTask> tasks) {
    return AwaitEachAndThrow(std::move(tasks)).WhileWanted();
}

Task<> WhenSettled(std::vector<AnyTask> tasks) {
    return AwaitEach(std::move(tasks)).WhileWanted();
}

Task<std::exception_ptr> FailureOf(AnyTask task) {
    return AwaitFailure(std::move(task)).WhileWanted();
}

Task<std::size_t> WhenAny(std::vector<AnyTask> tasks) {
    return AwaitFirst(std::move(tasks)).WhileWanted();
}

Task<Subscription> TaskLock::Acquire(CancellationToken token) {
    return AwaitTurn(m_Queue, std::move(token)).WhileWanted();
}

// One loop serves all who are done without a wait. If each called the next, a long queue would overflow the stack.
void TaskLock::Queue::MoveUp() {
    // SetResult may run a waiter that gives up its turn at once and comes back here. That inner
    // call returns, and the outer loop serves the new front.
    if (std::exchange(isMovingUp, true)) return;
    while (!places.empty() && !places.front().IsDone()) places.front().SetResult();
    isMovingUp = false;
}

Task<Subscription> TaskLock::AwaitTurn(std::shared_ptr<Queue> queue, CancellationToken token) {
    token.ThrowIfCancelled();
    const auto place = queue->places.emplace(queue->places.end());
    // Made before the wait, so a cancelled waiter also leaves the queue. If it stood in the
    // middle, the front is already done and MoveUp changes nothing. List iterators stay valid
    // while other places come and go.
    Subscription turn([queue, place] {
        queue->places.erase(place);
        queue->MoveUp();
    });
    // Nobody is ahead, so the turn is granted before the wait begins.
    if (place == queue->places.begin()) place->SetResult();
    co_await WithCancellation(place->GetTask(), token);
    co_return std::move(turn);
}

}  // namespace engine
