#pragma once

#include <string>

#include "engine/container/Lifecycle.h"
#include "hub/service/ITovariFamilyService.h"

namespace hub {

// The family service without a network: its answers are always the same. It can be slow, or out of order; then whatever
// the real one would have to work for fails like a request that was answered with 500.
class TovariFamilyServiceStub : public ITovariFamilyService, public engine::IDisposable {
public:
    explicit TovariFamilyServiceStub(bool shouldHaveInternalError = false, int requestLatencySeconds = 0)
        : m_ShouldHaveInternalError(shouldHaveInternalError), m_RequestLatencySeconds(requestLatencySeconds) {}

    engine::Stream<std::string> GetEmail() override;
    engine::Stream<std::optional<UserData>> GetUserData(std::string userID) override;
    engine::Stream<bool> UsernameAvailable(std::string username, CancellationToken token) override;
    engine::Stream<std::string> LoadSubtitles(std::string httpLiveStreamingLink, std::string language) override;
    engine::Task<AuthorizationToken> SharedLoginTokenExchange(engine::Secret idToken, engine::Secret deviceSecret,
                                                              std::string oauthClientId) override;
    engine::Task<AuthorizationToken> CreateStubUser(CancellationToken token) override;
    // It can't.
    engine::Task<> MigrateStubUser(std::string sourceUserId, engine::Secret sourceUserAccessToken,
                                   std::string destinationUserId, CancellationToken token) override;
    engine::Stream<std::string> UploadAppReport(std::string userID, std::string profileId, std::string json) override;
    engine::Stream<LearningPathPayload> GetLearningPath(std::string userId, std::string profileId,
                                                        std::string appId) override;
    engine::Stream<std::string> PostLearningPath(std::string userId, std::string profileId, std::string appId,
                                                 LearningPathPayload payload) override;
    void Dispose() override {}

private:
    template <class T>
    engine::Stream<T> ActAsNetwork(T answer) const;

    bool m_ShouldHaveInternalError;
    int m_RequestLatencySeconds;
};

}  // namespace hub
