#pragma once

#include "actions/ActionManager.h"
#include "engine/support/TestBench.h"

namespace test {

// A bench on which an action manager is stepped and drawn, as the play screen does with its own.
class ActionStage : public TestBench {
public:
    explicit ActionStage(BenchSettings settings = {}) : TestBench(settings) {
        AddHooks(
            {.fixedUpdate = [this] { manager.FixedUpdate(); }, .update = {}, .onGUI = [this] { manager.OnGUI(); }});
    }

    bool IsIdle() const { return manager.GetNbAction() == 0; }

    actions::ActionManager manager;
};

}  // namespace test
