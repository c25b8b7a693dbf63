#pragma once

#include "backend/stubs/BackendStub.h"
#include "engine/tasks/Owner.h"
#include "engine/tasks/Task.h"

namespace backend {

class INetworkServiceStub {
public:
    virtual ~INetworkServiceStub() = default;

    virtual INetworkStub* Network() const = 0;
    virtual void SetNetwork(INetworkStub* network) = 0;
};

// What the offline services share: they take their time, and fail as the real ones do.
class BackendServiceStub : public engine::Owner, public INetworkServiceStub, public virtual framework::IAuthenticable {
public:
    BackendServiceStub(IBackendStub& backend, IAuthenticatorStub* authenticator, INetworkStub* network)
        : m_Backend(backend), m_AuthenticatorStub(authenticator), m_Network(network) {}
    ~BackendServiceStub() override { End(); }

    IBackendStub& Backend() const { return m_Backend; }
    IAuthenticatorStub* AuthenticatorStub() const { return m_AuthenticatorStub; }
    engine::Secret AuthorizationToken() const;
    framework::IAuthenticator* Authenticator() const override { return m_AuthenticatorStub; }
    // Any but a stub authenticator is as good as none.
    void SetAuthenticator(framework::IAuthenticator* authenticator) override;
    INetworkStub* Network() const override { return m_Network; }
    // Without one, calls are answered at once.
    void SetNetwork(INetworkStub* network) override { m_Network = network; }

protected:
    // How every call begins: the authenticator, then the network.
    engine::Task<> EmulateRequest(engine::CancellationToken token);
    void EmulateAuthenticator() const;
    engine::Task<> EmulateNetwork(engine::CancellationToken token);
    UserInfoPtr EmulateGetUser() const;
    void EmulateInternalServerError() const;

    // These three answer null when there is none.
    const IBackendUserStub* GetUser(const engine::Secret& token) const;
    const IBackendUserStub* GetUser() const { return GetUser(AuthorizationToken()); }
    StudentPtr FindStudent(const std::string& id) const;

private:
    IBackendStub& m_Backend;
    IAuthenticatorStub* m_AuthenticatorStub;
    INetworkStub* m_Network;
};

// An offline service that is handed the login's authenticator like the real ones, and goes on asking the stub.
class BoundServiceStub : public BackendServiceStub {
public:
    using BackendServiceStub::BackendServiceStub;

    framework::IAuthenticator* Authenticator() const override { return m_Authenticator; }
    void SetAuthenticator(framework::IAuthenticator* authenticator) override { m_Authenticator = authenticator; }

private:
    framework::IAuthenticator* m_Authenticator = nullptr;
};

}  // namespace backend
