#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "engine/web/WebRequest.h"
#include "hub/core/Session.h"
#include "hub/login/ILoginAccessController.h"
#include "profiles/sync/IProfileService.h"

namespace hub {

struct TovariAvatar {
    std::string emoteId;
    ENGINE_FIELDS(emoteId)
};

// A child, as the family service tells of it.
struct TovariProfileDto : profiles::Profile {
    TovariProfileDto() : Profile("auto", "auto") {}

    std::optional<TovariAvatar> avatar;
    std::vector<int> birthday;

    void Fields(engine::FieldList& field);
};

struct ProfileList {
    std::optional<std::vector<TovariProfileDto>> profiles;
    ENGINE_FIELDS(profiles)
};

// The children of whoever is logged in, at the family service. It follows the login; before there was one, every
// request is a CannotAuthenticateException. An answer that doesn't say which children there are is a FormatError, and
// never an empty family.
class ProfileServiceBackend : public profiles::IProfileService, public engine::IDisposable, public engine::Owner {
public:
    using CancellationToken = engine::CancellationToken;
    using ProfileTask = engine::Task<profiles::ProfilePtr>;

    ProfileServiceBackend(std::string xTovariTracking, std::string domain,
                          IAuthenticatorProvider& authenticatorProvider, IUserIdProvider& userIdProvider);
    ~ProfileServiceBackend() override { End(); }

    // With the nickname alone. Picture and birthday follow with the first Update.
    ProfileTask Create(std::string nickname, CancellationToken token) override;
    ProfileTask Delete(profiles::ProfilePtr profile, CancellationToken token) override;
    ProfileTask Update(profiles::ProfilePtr profile, CancellationToken token) override;
    ProfileTask Get(std::string id, CancellationToken token) override;
    engine::Task<std::vector<profiles::ProfilePtr>> GetProfiles(CancellationToken token) override;
    void Dispose() override { End(); }

private:
    engine::WebRequest BuildRequest(std::string method, const std::string& id = {}) const;
    engine::Task<std::string> Send(engine::WebRequest request, CancellationToken token);

    std::string m_Domain;
    std::string m_XTovariTracking;
    std::string m_UserId;
    IAuthenticatorProvider::AuthenticatorPtr m_Authenticator;
};

}  // namespace hub
