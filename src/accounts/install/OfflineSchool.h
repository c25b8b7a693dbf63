#pragma once

#include "accounts/base/UserType.h"
#include "backend/stubs/ServiceStubs.h"

// The school of the "Offline" mode. Its people and classes are invented, and live in memory.
namespace accounts {

// A class can be joined with the code OTTER or WREN4.
backend::BackendStub OfflinePeople();

// Tells a student of a wrong class code as the real backend does.
class OfflineGroups : public backend::GroupServiceStub {
public:
    using GroupServiceStub::GroupServiceStub;
    ~OfflineGroups() override { End(); }

    engine::Task<backend::GroupInfo> JoinGroup(std::string groupCode, engine::CancellationToken token) override;
};

// Decides who a login finds: the student, the teacher or the parent, by the kind of user that was chosen.
class OfflineLogin : public IUserTypeObserver {
public:
    explicit OfflineLogin(backend::IAuthenticatorStub& authenticator) : m_Authenticator(authenticator) {}

    void OnUserType(UserType userType) override;

private:
    backend::IAuthenticatorStub& m_Authenticator;
};

}  // namespace accounts
