#pragma once

#include "engine/container/Container.h"
#include "framework/core/Commands.h"

namespace accounts {

class IResetProgressionCommand : public framework::ICommand {};

// Takes a child back to the first level. The game derives the command; while a child's context is loaded, the
// command may use the services in it.
class ResetProgressionCommand : public IResetProgressionCommand {
public:
    // None when the context ends.
    void SetProfileContext(engine::Container* container) { m_ProfileContext = container; }

protected:
    engine::Container* ProfileContext() const { return m_ProfileContext; }

private:
    engine::Container* m_ProfileContext = nullptr;
};

}  // namespace accounts
