#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/container/Lifecycle.h"
#include "engine/web/WebRequest.h"
#include "hub/core/IEndPointSettings.h"
#include "hub/service/ITovariFamilyService.h"
#include "hub/service/StubUserService.h"
#include "hub/tokens/ILoginAccessController.h"

namespace hub {

// What the family's servers say when they refuse.
struct TovariBackendException {
    std::map<std::string, std::string> fields;
    std::string error;
    std::int64_t timestamp = 0;
    int errorCode = 0;
    std::string errorId;
    ENGINE_FIELDS(fields, error, timestamp, errorCode, errorId)
};

// The family service over the web. It keeps the addresses that it was made with, and signs its requests with the newest
// authenticator of its provider; before there is one, whatever must be signed is a CannotAuthenticateException.
// A failed request is logged with the server's answer, but without its own headers and body.
class TovariFamilyServiceBackend : public ITovariFamilyService, public engine::IDisposable, public engine::Owner {
public:
    using AuthenticatorPtr = IAuthenticatorProvider::AuthenticatorPtr;

    // `timeout` is in seconds, and for all that has to do with tokens. Other requests have 10.
    TovariFamilyServiceBackend(const IEndPointSettings& endPoints, IAuthenticatorProvider& provider,
                               std::string xTovariTracking, const backend::OAuthSettings& oAuthSettings, int timeout);
    ~TovariFamilyServiceBackend() override { End(); }

    engine::Stream<std::string> GetEmail() override;
    engine::Stream<std::optional<UserData>> GetUserData(std::string userID) override;
    engine::Stream<bool> UsernameAvailable(std::string username, CancellationToken token) override;
    engine::Stream<std::string> LoadSubtitles(std::string httpLiveStreamingLink, std::string language) override;
    engine::Task<AuthorizationToken> SharedLoginTokenExchange(engine::Secret idToken, engine::Secret deviceSecret,
                                                              std::string oauthClientId) override;
    engine::Task<AuthorizationToken> CreateStubUser(CancellationToken token) override;
    engine::Task<> MigrateStubUser(std::string sourceUserId, engine::Secret sourceUserAccessToken,
                                   std::string destinationUserId, CancellationToken token) override;
    engine::Stream<std::string> UploadAppReport(std::string userID, std::string profileId, std::string json) override;
    engine::Stream<LearningPathPayload> GetLearningPath(std::string userId, std::string profileId,
                                                        std::string appId) override;
    engine::Stream<std::string> PostLearningPath(std::string userId, std::string profileId, std::string appId,
                                                 LearningPathPayload payload) override;
    void Dispose() override { End(); }

private:
    engine::WebHeaders AuthorizationHeader() const;
    engine::WebRequest Authenticated(std::string method, std::string url) const;
    std::string StorageOf(const std::string& userId, const std::string& profileId, const std::string& appId) const;
    engine::Stream<std::string> Load(engine::WebRequest request, std::string context);
    engine::Task<std::string> Send(engine::WebRequest request, std::string context, CancellationToken token);
    engine::Task<std::string> SendOrAnswerEmpty(engine::WebRequest request, CancellationToken token);
    engine::Task<std::string> FindSubtitles(std::string link, std::string language, CancellationToken token);

    std::string m_AuthenticateEndPoint;
    std::string m_UserDataEndPoint;
    std::string m_TokenEndPoint;
    std::string m_FamilyServiceRoute;
    std::string m_UsernameAvailableEndPoint;
    std::string m_TokenExchangeAudience;
    std::string m_XTovariTracking;
    AuthenticatorPtr m_Authenticator;
    hub::StubUserService m_StubUserService;
    int m_Timeout;
};

}  // namespace hub
