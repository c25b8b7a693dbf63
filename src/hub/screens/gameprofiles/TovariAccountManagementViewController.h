#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "hub/dialogs/UserDialogManager.h"
#include "hub/screens/gameprofiles/TovariAccountManagementView.h"

namespace hub {

class TovariFamilyManager;

// Logs the parent out, or leads to the page that deletes the account. After a logout the family has an anonymous
// account and the choice of another. It offers nothing before Initialize, to an anonymous
// family, or offline.
class TovariAccountManagementViewController : public engine::Component {
public:
    // A text of the hub.
    static std::string Localize(const std::string& key);

    // Whenever the children are shown.
    void Initialize(int numberOfRegisteredProfiles);
    // Logs out a family whose account has been deleted elsewhere. Any other failure changes nothing.
    engine::Task<> CheckAccount();

    // Left alone, that of its object.
    engine::Ref<TovariAccountManagementView> view;
    // Left alone, the first that there is.
    engine::Ref<UserDialogManager> userDialog;
    // Over a running game it offers nothing either.
    bool isQuickProfileSelectMenu = false;

private:
    void OnCreate() override;
    void Start() override;

    engine::Task<> LogOut();
    engine::Task<> AfterLogout();
    engine::Task<bool> WaitForInternet();
    void DeleteAccount();

    TovariFamilyManager* tovariFamilyManager = nullptr;
    engine::Subscription m_EmailRequest;
    std::string email;
};

}  // namespace hub
