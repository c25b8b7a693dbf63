#pragma once

#include "engine/container/Container.h"
#include "framework/core/Commands.h"

namespace accounts {

class IResetProgressionCommand : public framework::ICommand {};

// Takes a child back to the first level. The game derives the command; while a child's context is loaded, the
// command may use the services in it.
class ResetProgressionCommand : public IResetProgressionCommand {
public:
    void Enter(engine::Container& profileContext) { m_ProfileContext = &profileContext; }
    // Changes nothing if another context has come since.
    void Leave(const engine::Container& profileContext) {
        if (m_ProfileContext == &profileContext) m_ProfileContext = nullptr;
    }

protected:
    // None while no child plays.
    engine::Container* ProfileContext() const { return m_ProfileContext; }

private:
    engine::Container* m_ProfileContext = nullptr;
};

}  // namespace accounts
