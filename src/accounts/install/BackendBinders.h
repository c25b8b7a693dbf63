#pragma once

#include <string>
#include <vector>

#include "accounts/base/UserType.h"
#include "backend/oauth/OAuthSettings.h"
#include "backend/stubs/BackendServiceStub.h"
#include "engine/container/Lifecycle.h"
#include "framework/auth/IAuthenticator.h"
#include "framework/localization/ILocaleHandler.h"

// Small services that hand one service to many others, or a choice of the user to the next login.
namespace accounts {

// Lends the authenticator to every service whose requests are made in the user's name, while the container runs.
class AuthenticatorBinder : public engine::IInitializable, public engine::IDisposable {
public:
    AuthenticatorBinder(framework::IAuthenticator& authenticator,
                        std::vector<framework::IAuthenticable*> authenticables)
        : m_Authenticator(authenticator), m_Authenticables(std::move(authenticables)) {}

    void Initialize() override { Lend(&m_Authenticator); }
    void Dispose() override { Lend(nullptr); }

private:
    void Lend(framework::IAuthenticator* authenticator) {
        for (framework::IAuthenticable* service : m_Authenticables) service->SetAuthenticator(authenticator);
    }

    framework::IAuthenticator& m_Authenticator;
    std::vector<framework::IAuthenticable*> m_Authenticables;
};

// The same with the emulated network, for the services without a server.
class NetworkStubBinder : public engine::IInitializable, public engine::IDisposable {
public:
    NetworkStubBinder(backend::INetworkStub& networkStub, std::vector<backend::INetworkServiceStub*> stubs)
        : m_NetworkStub(networkStub), m_BackendServiceStubs(std::move(stubs)) {}

    void Initialize() override { Lend(&m_NetworkStub); }
    void Dispose() override { Lend(nullptr); }

private:
    void Lend(backend::INetworkStub* network) {
        for (backend::INetworkServiceStub* stub : m_BackendServiceStubs) stub->SetNetwork(network);
    }

    backend::INetworkStub& m_NetworkStub;
    std::vector<backend::INetworkServiceStub*> m_BackendServiceStubs;
};

// Lets the login page speak the language of the interface.
class OAuthLocaleParameterBinder : public framework::ILocaleHandler {
public:
    explicit OAuthLocaleParameterBinder(backend::OAuthSettings& oAuthSettings) : m_OAuthSettings(oAuthSettings) {}

    // "nb" for "nb-NO".
    static std::string GetOAuthParameterValue(const framework::Glocale& locale, const framework::Glocale& localeUI);
    void OnLocaleSet(const framework::Glocale& locale, const framework::Glocale& localeUI) override;

private:
    backend::OAuthSettings& m_OAuthSettings;
};

// Lets the login page ask for the right kind of account.
class OAuthUserTypeParameterBinder : public IUserTypeObserver {
public:
    explicit OAuthUserTypeParameterBinder(backend::OAuthSettings& oAuthSettings) : m_OAuthSettings(oAuthSettings) {}

    // An unknown type is an ArgumentError.
    static std::string GetOAuthParameterValue(UserType userType);
    void OnUserType(UserType userType) override;

private:
    backend::OAuthSettings& m_OAuthSettings;
};

}  // namespace accounts
