#pragma once

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

#include <functional>

// What a task can wait for. Each wait throws OperationCancelled the moment its token is cancelled,
// and goes with the task that waits.
namespace engine {

// Goes on in the next frame, after the frame hooks.
[[nodiscard]] Task<> NextFrame(CancellationToken token = {});
[[nodiscard]] Task<> DelayFrames(int frames, CancellationToken token = {});
// Goes on when this frame has been drawn.
[[nodiscard]] Task<> EndOfFrame(CancellationToken token = {});
// Goes on in the first later frame in which that many seconds of frame time have passed.
[[nodiscard]] Task<> Delay(float seconds, CancellationToken token = {});
// Asks now, and then once a frame.
[[nodiscard]] Task<> WaitUntil(std::function<bool()> condition, CancellationToken token = {});
// Goes on, without an error, when the token is cancelled.
[[nodiscard]] Task<> WhenCancelled(CancellationToken token);

}  // namespace engine
