#pragma once

namespace engine {

// Stands beside process-wide state and says how to put it back to what a new process has.
// The program never needs that; tests do, because many of them run in one process.
//     const engine::StaticReset reset{[] { blockCount = 0; }};
class StaticReset {
public:
    explicit StaticReset(void (*reset)());

    // In no particular order: a reset touches its own state only.
    static void RunAll();
};

}  // namespace engine
