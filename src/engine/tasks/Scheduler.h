#pragma once

// Resumes the tasks and routines that wait for the frame loop. Only the loop calls this; tasks use Waits.h.
namespace engine::Scheduler {

// Resumes, in the order in which they began to wait, the tasks whose frame or time has come.
void RunDue();
// Resumes the tasks that wait for the end of this frame, and closes the frame.
void RunEndOfFrame();
// Drops every unfinished task without resuming it; its local variables are destroyed. Not to be called from a task.
void Clear();

}  // namespace engine::Scheduler
