#include "hub/support/FamilyDevice.h"

#include "engine/core/Strings.h"
#include "hub/login/LoginAccessControllerProxy.h"
#include "hub/profiles/ProfileSystemInstaller.h"
#include "hub/service/TovariFamilyServiceBackend.h"

namespace test {

using namespace engine;
using namespace hub;

FamilyDevice::FamilyDevice() {
    Install();
}

void FamilyDevice::Restart() {
    HubBench::Restart();
    Install();
    Login().LoadSession();
}

void FamilyDevice::Install() {
    TovariFamilyManager& manager = Manager();
    hub::BackendSettings& backend = manager.BackendSettings();
    m_Secrets.emplace();
    m_Storage.emplace("TovariFamily");
    const auto proxy = std::make_shared<LoginAccessControllerProxy>();
    manager.LoginAccessController = proxy;
    manager.Service = std::make_shared<TovariFamilyServiceBackend>(backend, *proxy, "", backend.oauthSettings, 20);
    manager.Settings->profileSystemInstaller = std::make_shared<TextProfiles>(*this);
    manager.Settings->profileSystemInstaller->Install(manager, *m_Storage, *manager.Session, *proxy, *manager.Settings,
                                                      backend);
    const auto controller = std::make_shared<LoginAccessController>(
        backend.oauthSettings, std::make_unique<OAuthManager>(backend.oauthSettings),
        std::make_unique<DesktopSharedLoginStorage>(*m_Secrets), *manager.ProfileManager, *manager.Session, *states,
        /*bypassSharedLoginStorage=*/false);
    proxy->SetLoginAccessControllerImplementation(controller);
    proxy->SetAuthenticatorProvider(*controller);
    manager.LoginService = std::make_shared<LoginService>(manager);
}

Task<> FamilyDevice::StartLogIn(const std::string& user) {
    std::optional<AuthorizationToken> granted;
    const Subscription hearing =
        Login().OnSuccessfulAuthentication().Subscribe([&](const AuthorizationToken& token) { granted = token; });
    Login().AttemptAuthenticate();
    FamilyBench::LogIn(user);
    RunUntil([&] { return granted.has_value(); });
    return Service().LoginWithBrowserToken(granted.value(), {});
}

std::string FamilyDevice::Names() {
    std::vector<std::string> names;
    for (const profiles::ProfilePtr& child : Children().Profiles()) names.push_back(child->Nickname());
    return Join(names, " ");
}

std::string FamilyDevice::SharedNames() {
    std::vector<std::string> names;
    const SharedLoginUsersList list = Login().GetUsersFromSharedKeystore(true, false, "");
    for (const SharedLoginUser& user : list.users) names.push_back(user.username);
    names.insert(names.end(), list.stubUsers.size(), "anonymous");
    return Join(names, " ");
}

std::string FamilyDevice::User() {
    if (!Login().LoggedIn()) return "nobody";
    return Login().CurrentUserIsStubUser() ? "anonymous" : Login().CurrentUserID().value();
}

}  // namespace test
