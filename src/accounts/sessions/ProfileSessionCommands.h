#pragma once

#include "accounts/base/UserType.h"
#include "framework/core/Commands.h"

namespace accounts {

// A command that nobody has given any work: it always fails.
class ProfileSessionCommand : public framework::ICommand {
public:
    engine::Task<> Execute(engine::CancellationToken token, framework::Progress progress) override;
};

// Leaves the game: a teacher comes back to the main menu, everybody else to the login.
class ProfileSessionQuitCommand : public framework::ICommand {
public:
    explicit ProfileSessionQuitCommand(IUserTypeManager& userTypeManager) : m_UserTypeManager(userTypeManager) {}

    engine::Task<> Execute(engine::CancellationToken token, framework::Progress progress) override;

private:
    IUserTypeManager& m_UserTypeManager;
};

}  // namespace accounts
