#pragma once

#include <string>

#include "backend/oauth/OAuthSettings.h"
#include "backend/oauth/Pkce.h"
#include "engine/tasks/Task.h"
#include "engine/web/WebRequest.h"
#include "hub/core/AuthorizationToken.h"
#include "hub/core/User.h"

namespace hub {

namespace PasswordGenerator {

// One that nobody can guess, and that stands in a text between single quotes.
std::string GeneratePassword(int length);

}  // namespace PasswordGenerator

// Makes anonymous accounts, so that a family's children have an owner before anybody logs in. No browser is needed:
// the account comes with a code, and the code gets its token. Its password is kept nowhere.
// A failure is the request's own, or an ArgumentError for an answer that can't be read.
class StubUserService : public engine::Owner {
public:
    // `timeout` is in seconds.
    StubUserService(std::string oAuthClientId, std::string redirectUri, std::string userDataEndPoint,
                    std::string tokenEndPoint, int timeout);
    ~StubUserService() { End(); }

    engine::Task<AuthorizationToken> CreateStubUser(engine::CancellationToken token);
    // Hands over to another account what an anonymous one has.
    engine::Task<> MigrateStubUser(std::string sourceUserId, engine::Secret sourceUserAccessToken,
                                   std::string destinationUserId, engine::CancellationToken token);

private:
    engine::Task<AuthenticateData> RequestAuthorizationCode(engine::CancellationToken token);
    engine::Task<AuthorizationToken> GetOAuthTokens(engine::Secret authorizationCode, engine::CancellationToken token);
    static std::string BuildUri(const std::string& endPoint, const engine::FormFields& parameters);

    std::string m_OAuthClientId;
    std::string m_RedirectUri;
    std::string m_UserDataEndPoint;
    std::string m_TokenEndPoint;
    int m_Timeout;
    backend::CryptoRandom m_Random;
    // For all accounts of a run.
    std::string m_State = backend::NewAuthorizationState(m_Random);
    backend::CodeVerifier m_Proof = backend::CodeVerifierGenerator::Create(m_Random);
};

}  // namespace hub
