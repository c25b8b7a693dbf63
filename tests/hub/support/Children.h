#pragma once

#include <exception>
#include <map>
#include <string>
#include <vector>

#include "hub/support/Saves.h"
#include "profiles/model/ProfileManager.h"
#include "profiles/sync/ProfileServiceStub.h"
#include "profiles/sync/ProfileSynchronizers.h"
#include "profiles/sync/SyncProfileManager.h"

namespace test {

// A family's children, with the real list and synchronisers that do as the test says. Their saves are texts.
class Children : public Saves {
public:
    explicit Children(std::vector<std::string> names = {});

    std::string Names() const;

    // What a child's synchronisation fails with, by its name.
    std::map<std::string, std::exception_ptr> failures;

private:
    struct Synchronizer;

    static std::vector<profiles::ProfilePtr> Profiles(const std::vector<std::string>& names);

    profiles::ProfileManager m_List{10};
    profiles::ProfileServiceStub m_Service;
    profiles::ProfileSynchronizerManager m_Synchronizers;

public:
    profiles::SyncProfileManager list{m_List, m_Service, m_Synchronizers};
};

}  // namespace test
