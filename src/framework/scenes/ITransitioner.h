#pragma once

#include "engine/container/Lifecycle.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace framework {

// Covers the screen while something slow happens, and uncovers it again. It may be used once or many times;
// Dispose releases whatever the intro made.
class ITransitioner : public engine::IDisposable {
public:
    virtual engine::Task<> Intro(engine::CancellationToken token) = 0;
    virtual engine::Task<> Outro(engine::CancellationToken token) = 0;
};

}  // namespace framework
