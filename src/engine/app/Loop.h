#pragma once

// What a frame is, and how the last one is followed up. The program and the test bench run the very same.
namespace engine::Loop {

// One frame, `elapsed` seconds after the last. No error leaves it.
void RunFrame(double elapsed);
// Scene objects go, then containers, then the tasks that still wait. What was changed is on the disk afterwards.
void Shutdown();

}  // namespace engine::Loop
