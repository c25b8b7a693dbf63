#pragma once

#include <string>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "engine/web/WebRequest.h"
#include "hub/core/Session.h"
#include "hub/tokens/ILoginAccessController.h"
#include "profiles/sync/IProfileService.h"

namespace hub {

// The children of whoever is logged in, at the family service. It follows the login; while nobody is, each request is a
// CannotAuthenticateException. An answer that doesn't say who the children are is a FormatError, never an empty family.
class ProfileServiceBackend : public profiles::IProfileService, public engine::IDisposable, public engine::Owner {
public:
    using CancellationToken = engine::CancellationToken;
    using ProfileTask = engine::Task<profiles::ProfilePtr>;

    ProfileServiceBackend(std::string xTovariTracking, std::string domain,
                          IAuthenticatorProvider& authenticatorProvider, IUserIdProvider& userIdProvider);
    ~ProfileServiceBackend() override { End(); }

    // With the nickname alone. Picture and birthday follow with an Update.
    ProfileTask Create(std::string nickname, CancellationToken token) override;
    ProfileTask Delete(profiles::ProfilePtr profile, CancellationToken token) override;
    ProfileTask Update(profiles::ProfilePtr profile, CancellationToken token) override;
    ProfileTask Get(std::string id, CancellationToken token) override;
    engine::Task<std::vector<profiles::ProfilePtr>> GetProfiles(CancellationToken token) override;
    void Dispose() override { End(); }

private:
    // For all children, or for the one of that id.
    engine::WebRequest BuildRequest(std::string method, const std::string& id = {}) const;
    engine::Task<std::string> Send(engine::WebRequest request, CancellationToken token);

    std::string m_Domain;
    std::string m_XTovariTracking;
    std::string m_UserId;
    IAuthenticatorProvider::AuthenticatorPtr m_Authenticator;
};

}  // namespace hub
