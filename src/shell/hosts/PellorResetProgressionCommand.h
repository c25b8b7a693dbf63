#pragma once

#include "accounts/sessions/ResetProgressionCommand.h"

namespace shell {

// Takes the child who is playing back to the first level, and reloads the game.
class PellorResetProgressionCommand : public accounts::ResetProgressionCommand {
public:
    // An InvalidOperationError while nobody plays.
    engine::Task<> Execute(engine::CancellationToken token, framework::Progress progress) override;
};

}  // namespace shell
