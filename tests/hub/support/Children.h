#pragma once

#include <exception>
#include <map>
#include <string>
#include <vector>

#include "profiles/model/ProfileManager.h"
#include "profiles/sync/IProfileStateManager.h"
#include "profiles/sync/ProfileServiceStub.h"
#include "profiles/sync/ProfileSynchronizers.h"
#include "profiles/sync/SyncProfileManager.h"

namespace test {

// A family's children, with the real list and synchronisers that do as the test says. Their saves are texts.
class Children {
public:
    explicit Children(std::vector<std::string> names = {});

    std::string Names() const;

    // What a child's synchronisation fails with, by its name.
    std::map<std::string, std::exception_ptr> failures;
    // By the child's id. A child that isn't synchronised keeps it when it leaves the list.
    std::map<std::string, std::string> saves;
    // How many of the saves' managers still listen.
    int openStates = 0;

private:
    struct Synchronizer;
    struct State;

    static std::vector<profiles::ProfilePtr> Profiles(const std::vector<std::string>& names);

    profiles::ProfileManager m_List{10};
    profiles::ProfileServiceStub m_Service;
    profiles::ProfileSynchronizerManager m_Synchronizers;

public:
    profiles::SyncProfileManager list{m_List, m_Service, m_Synchronizers};
    const std::shared_ptr<profiles::IProfileStateManagerFactory> states;
};

}  // namespace test
