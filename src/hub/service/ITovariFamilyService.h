#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/tasks/Stream.h"
#include "hub/core/AuthorizationToken.h"
#include "hub/core/User.h"

namespace hub {

// How long a child has played, for the family's other apps.
struct LearningPathPayload {
    std::string type = "LEARNING_PATH";
    std::optional<int> version = 1;
    std::optional<int> readingSkill;
    std::optional<int> mathSkill;
    // In milliseconds, as the next two; since 1970, UTC.
    std::int64_t lastPlayTime = 0;
    std::optional<int> lastPlayDuration;
    std::optional<int> cumulativePlayDuration;
    ENGINE_FIELDS(type, version, readingSkill, mathSkill, lastPlayTime, lastPlayDuration, cumulativePlayDuration)
};

// The family's account, as the maker's servers keep it. A stream sends its request when somebody listens, and has one
// value. Failures are WebErrors, unless an operation says otherwise.
class ITovariFamilyService {
public:
    using CancellationToken = engine::CancellationToken;

    virtual ~ITovariFamilyService() = default;

    // Of the parent who is logged in.
    virtual engine::Stream<std::string> GetEmail() = 0;
    virtual engine::Stream<std::optional<UserData>> GetUserData(std::string userID) = 0;
    virtual engine::Stream<bool> UsernameAvailable(std::string username, CancellationToken token) = 0;
    // The text of the subtitle file, for a video that is published as a stream.
    virtual engine::Stream<std::string> LoadSubtitles(std::string httpLiveStreamingLink, std::string language) = 0;
    // Logs in with what another app has left on the device. It tries three times, and fails with a LoginException.
    virtual engine::Task<AuthorizationToken> SharedLoginTokenExchange(engine::Secret idToken,
                                                                      engine::Secret deviceSecret,
                                                                      std::string oauthClientId) = 0;
    // An anonymous account, and the token to it.
    virtual engine::Task<AuthorizationToken> CreateStubUser(CancellationToken token) = 0;
    virtual engine::Task<> MigrateStubUser(std::string sourceUserId, engine::Secret sourceUserAccessToken,
                                           std::string destinationUserId, CancellationToken token) = 0;
    virtual engine::Stream<std::string> UploadAppReport(std::string userID, std::string profileId,
                                                        std::string json) = 0;
    virtual engine::Stream<LearningPathPayload> GetLearningPath(std::string userId, std::string profileId,
                                                                std::string appId) = 0;
    // A request that fails is logged, and answers an empty text.
    virtual engine::Stream<std::string> PostLearningPath(std::string userId, std::string profileId, std::string appId,
                                                         LearningPathPayload payload) = 0;
};

}  // namespace hub
