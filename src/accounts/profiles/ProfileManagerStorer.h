#pragma once

#include "profiles/model/ProfileManagerStorer.h"

namespace accounts {

// Keeps the school's profiles in the account services' store, under the usual key.
class ProfileManagerStorer : public profiles::ProfileManagerStorer {
public:
    ProfileManagerStorer(profiles::IProfileManager& manager, framework::IFullDataStorage& storage)
        : profiles::ProfileManagerStorer(manager, storage) {}
};

}  // namespace accounts
