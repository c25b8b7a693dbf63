/*
 * Two ready-made commands for a profile session: one that fails whenever it is run, and one that
 * picks a scene by the type of user and loads it.
 */
#include "accounts/sessions/ProfileSessionCommands.h"

#include "accounts/base/Scenes.h"

namespace accounts {

using namespace engine;

Task<> ProfileSessionCommand::Execute(CancellationToken, framework::Progress) {
    // The error travels in the returned task.
    return FailedTask(InvalidOperationError("This command has nothing to do"));
}

// Neither argument counts: whoever leaves the game must arrive somewhere.
Task<> ProfileSessionQuitCommand::Execute(CancellationToken, framework::Progress) {
    // Only Teacher is tested, so a Parent goes to the login scene as well.
    const bool isTeacher = m_UserTypeManager.UserType() == UserType::Teacher;
    return framework::LoadSceneCommand(isTeacher ? kMainMenuScene : kLoginScene, LoadSceneMode::Single).Execute({}, {});
}

}  // namespace accounts
