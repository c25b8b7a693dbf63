#pragma once

#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

// A parent's edit of a child: it is sent, and everybody who shows the child hears of it. When it can't be sent, the
// failure reaches the caller. The list must outlive the task. Hand over the listed child, not a screen's copy.
engine::Task<> SendChange(profiles::ISyncProfileManager* list, profiles::ProfilePtr child,
                          profiles::ISyncProfileManager::Change change);

// One that can't be sent stays on this device all the same.
engine::Task<> ChangeChild(profiles::ISyncProfileManager* list, profiles::ProfilePtr child,
                           profiles::ISyncProfileManager::Change change);

}  // namespace hub
