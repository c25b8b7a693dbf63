#pragma once

#include "profiles/model/Profile.h"
#include "profiles/sync/SynchronizerManager.h"

namespace accounts {

// What a user is told of a synchroniser. Its first try usually fails, since the token has run out, and it tries again:
// only one that has given up is a reason for alarm.
profiles::SynchronizationState StateToShow(const profiles::ISynchronizer<>& synchronizer);

// The worst of all.
profiles::SynchronizationState StateToShow(const profiles::ISynchronizerManager<profiles::IProfile>& synchronizers);

}  // namespace accounts
