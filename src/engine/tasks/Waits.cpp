#include "engine/tasks/Waits.h"

#include "engine/core/Time.h"
#include "engine/tasks/Scheduler.h"

namespace engine {

Task<> NextFrame(CancellationToken token) {
    return Scheduler::WaitFor(Scheduler::Moment::NextFrame, std::move(token));
}

Task<> DelayFrames(int frames, CancellationToken token) {
    token.ThrowIfCancelled();
    for (int frame = 0; frame < frames; ++frame) co_await NextFrame(token);
}

Task<> EndOfFrame(CancellationToken token) {
    return Scheduler::WaitFor(Scheduler::Moment::EndOfFrame, std::move(token));
}

Task<> Delay(float seconds, CancellationToken token) {
    const float end = Time::Now() + seconds;
    do {
        co_await NextFrame(token);
    } while (Time::Now() < end);
}

Task<> WaitUntil(std::function<bool()> condition, CancellationToken token) {
    token.ThrowIfCancelled();
    while (!condition()) co_await NextFrame(token);
}

}  // namespace engine
