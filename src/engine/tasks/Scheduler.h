#pragma once

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

// Resumes the tasks and routines that wait for the frame loop. Only the loop calls this; tasks use Waits.h.
namespace engine::Scheduler {

enum class Moment { NextFrame, EndOfFrame };

// The one wait that all others are made of.
[[nodiscard]] Task<> WaitFor(Moment moment, CancellationToken token);

// Resumes the tasks that have waited since an earlier frame, in the order in which they began to wait.
void RunDue();
// Resumes the tasks that wait for the end of this frame, and closes the frame.
void RunEndOfFrame();
// Drops every unfinished task without resuming it; its local variables are destroyed. Not to be called from a task.
void Clear();

}  // namespace engine::Scheduler
