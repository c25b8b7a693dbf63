#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/persistence/DataPersistence.h"
#include "hub/profiles/ProfileManagerStorer.h"
#include "profiles/model/ProfileManager.h"
#include "profiles/sync/ProfileServiceStub.h"
#include "profiles/sync/ProfileSynchronizers.h"
#include "profiles/sync/SyncProfileManager.h"

namespace hub {

// Gives the sheet of children on its object a family of its own, so that one can try the sheet without changing the
// real children. Left alone that family is empty, and forgotten with the scene.
class ProfileManagementTestInstaller : public engine::Component {
public:
    struct ProfileStub {
        bool enabled = true;
        profiles::ProfilePtr profile;
    };

    // Keeps the family among the preferences.
    bool testPersistence = false;
    // Begins anew, and deletes all preferences of the program for that.
    bool clearPersistence = false;
    std::vector<ProfileStub> profiles;

private:
    void OnCreate() override;

    static constexpr int kCapacity = 6;

    profiles::ProfileManager m_List{kCapacity};
    profiles::ProfileSynchronizerManager m_Synchronizers{std::make_shared<profiles::ProfileSynchronizerFactoryStub>()};
    std::optional<profiles::ProfileServiceStub> m_Service;
    std::optional<profiles::SyncProfileManager> m_Manager;
    std::optional<framework::DataPersistence> m_Storage;
    std::optional<ProfileManagerStorer> m_Storer;
};

}  // namespace hub
