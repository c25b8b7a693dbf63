#pragma once

#include "accounts/base/Multiplexer.h"
#include "engine/tasks/Task.h"
#include "framework/core/StandaloneScriptableInstaller.h"

namespace accounts {

// The ways into the app after a login, and back to the login scene. Both run to their end, whatever scene goes.
class IUserPlaySessionManager {
public:
    virtual ~IUserPlaySessionManager() = default;

    virtual engine::Task<> Start() = 0;
    virtual engine::Task<> Quit() = 0;
};

class UserPlaySessionScriptableInstaller : public framework::StandaloneScriptableInstaller<IUserPlaySessionManager> {};

}  // namespace accounts
