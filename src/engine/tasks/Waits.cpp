/*
 * Turns frames, time and conditions into tasks: frame waits go straight to the scheduler's queues,
 * while frame counts and delays are conditions for one polling loop.
 */
#include "engine/tasks/Waits.h"

#include "engine/core/Time.h"
#include "engine/tasks/Scheduler.h"

namespace engine {
namespace {

Task<> Poll(std::function<bool()> condition, CancellationToken token) {
    // Without this, a condition that already holds would end the wait as a success despite a
    // cancelled token.
    token.ThrowIfCancelled();
    while (!condition()) co_await NextFrame(token);
}

Task<> AwaitCancellation(CancellationToken token) {
    const TaskCompletionSource<> cancelled;
    const auto listening = token.OnCancelled([cancelled] { cancelled.SetResult(); });
    co_await cancelled.GetTask();
}

}  // namespace

Task<> NextFrame(CancellationToken token) {
    return Scheduler::WaitFor(Scheduler::Moment::NextFrame, std::move(token));
}

Task<> DelayFrames(int frames, CancellationToken token) {
    // With 2 the answers are no, no, yes, so two frames pass; zero or less ends at once.
    return WaitUntil([frames]() mutable { return frames-- <= 0; }, std::move(token));
}

Task<> EndOfFrame(CancellationToken token) {
    return Scheduler::WaitFor(Scheduler::Moment::EndOfFrame, std::move(token));
}

Task<> Delay(float seconds, CancellationToken token) {
    const float end = Time::Now() + seconds;
    // The first ask is always refused, so even zero seconds takes a frame.
    return WaitUntil([end, later = false]() mutable { return std::exchange(later, true) && Time::Now() >= end; },
                     std::move(token));
}

Task<> WaitUntil(std::function<bool()> condition, CancellationToken token) {
    // A plain task would go on asking each frame after its waiter has gone.
    return Poll(std::move(condition), std::move(token)).WhileWanted();
}

Task<> WhenCancelled(CancellationToken token) {
    return AwaitCancellation(std::move(token)).WhileWanted();
}

}  // namespace engine
