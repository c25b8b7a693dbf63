#pragma once

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace framework {

// Covers the screen while something slow happens, and uncovers it again. It may be used once or many times.
class ITransitioner {
public:
    virtual ~ITransitioner() = default;
    virtual engine::Task<> Intro(engine::CancellationToken token) = 0;
    virtual engine::Task<> Outro(engine::CancellationToken token) = 0;
    // Releases whatever the intro made. It is not that of IDisposable: a container may end behind a closed cover.
    virtual void Dispose() = 0;
};

}  // namespace framework
