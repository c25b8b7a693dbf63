#pragma once

#include <string>

#include "hub/login/LoginAccessController.h"
#include "hub/login/LoginService.h"
#include "hub/support/FamilyBench.h"
#include "hub/support/Saves.h"

namespace test {

// One device of a family: a hub with its login and its children on the family's servers, but without screens. Nobody is
// logged in at first.
class FamilyDevice : public FamilyBench, public Saves {
public:
    FamilyDevice();

    // Ends the program, and starts it on the same files.
    void Restart();
    // Through the browser, and as far as it goes: without an error if all is well.
    engine::Task<> StartLogIn(const std::string& user);
    void LogIn(const std::string& user) { Await(StartLogIn(user)); }

    hub::ILoginAccessController& Login() { return *Manager().LoginAccessController; }
    hub::LoginService& Service() { return *Manager().LoginService; }
    profiles::ISyncProfileManager& Children() { return *Manager().ProfileManager; }
    std::string Names();
    // In the list that the apps share.
    std::string SharedNames();
    // "parent-noor", "anonymous" or "nobody".
    std::string User();

private:
    void Install();

    std::optional<engine::SecretStore> m_Secrets;
    std::optional<framework::DataPersistence> m_Storage;
};

}  // namespace test
