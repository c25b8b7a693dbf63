#include "engine/tasks/Scheduler.h"

#include <algorithm>
#include <iterator>
#include <vector>

#include "engine/core/StaticReset.h"

namespace engine::Scheduler {
namespace {

using Queue = std::vector<TaskCompletionSource<>>;

struct Queues {
    Queue due;
    // Joins `due` when this frame closes, so that a wait begun in a frame hook doesn't end in the same frame.
    Queue nextFrame;
    Queue endOfFrame;
};

Queues queues;
const StaticReset reset{Clear};

void Release(Queue& queue) {
    for (const auto& wait : std::exchange(queue, {})) wait.SetResult();
}

}  // namespace

Task<> WaitFor(Moment moment, CancellationToken token) {
    const TaskCompletionSource<> wait;
    const auto onCancelled = token.OnCancelled([wait] { wait.SetResult(); });
    (moment == Moment::NextFrame ? queues.nextFrame : queues.endOfFrame).push_back(wait);
    co_await wait.GetTask();
    token.ThrowIfCancelled();
}

void RunDue() {
    Release(queues.due);
}

void RunEndOfFrame() {
    Release(queues.endOfFrame);
    std::ranges::move(std::exchange(queues.nextFrame, {}), std::back_inserter(queues.due));
}

void Clear() {
    LiveCoroutine::DestroyAll();
    queues = {};
}

}  // namespace engine::Scheduler
