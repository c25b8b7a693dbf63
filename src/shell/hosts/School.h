#pragma once

#include "accounts/install/AccountServicesScriptableInstaller.h"

namespace shell {

// The game's build of the school's world, with the login that the deployment names under "AccountServices":
// "Offline" needs no server, "TeacherStudent" is for all, "Teacher" for adults alone. Left alone it is offline.
accounts::AccountServicesScriptableInstaller SchoolBuild();

}  // namespace shell
