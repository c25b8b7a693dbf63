/*
 * Answers the family service's calls with fixed data, for running without a server. Email, user
 * data and both token calls go through ActAsNetwork, which applies the configured failure or
 * delay. The others ignore both settings: they answer at once, except for MigrateStubUser, which
 * throws.
 */
#include "hub/service/TovariFamilyServiceStub.h"

#include "engine/tasks/Waits.h"
#include "engine/web/WebRequest.h"
#include "hub/tokens/StubToken.h"

namespace hub {
namespace {

using namespace engine;

// Takes its arguments by value, since a coroutine may outlive the lambda that started it. The
// token can cut the wait short.
template <class T>
Task<T> AnswerLater(T answer, float seconds, CancellationToken token) {
    if (seconds > 0) co_await Delay(seconds, token);
    co_return answer;
}

}  // namespace

// The failure takes precedence over the delay and comes without it. The template is defined here,
// so only this source file can use it.
template <class T>
Stream<T> TovariFamilyServiceStub::ActAsNetwork(T answer) const {
    if (m_ShouldHaveInternalError) {
        return Stream<T>::Fail(
            WebError(WebError::Kind::Status, "Internal server error", {.status = HttpStatusCode::InternalServerError}));
    }
    // Copies the delay instead of capturing `this`, so the stream doesn't depend on the stub's
    // lifetime.
    return Stream<T>::FromTask([answer, seconds = static_cast<float>(m_RequestLatencySeconds)](
                                   CancellationToken token) { return AnswerLater(answer, seconds, token); });
}

Stream<std::string> TovariFamilyServiceStub::GetEmail() {
    return ActAsNetwork<std::string>("parent@example.com");
}

// Echoes the requested ID as the uuid; the rest is constant.
Stream<std::optional<UserData>> TovariFamilyServiceStub::GetUserData(std::string userID) {
    return ActAsNetwork<std::optional<UserData>>(UserData{
        User{.uuid = std::move(userID), .username = "JohnDoe", .countryCode = "US", .primaryUsage = "social"}});
}

Stream<bool> TovariFamilyServiceStub::UsernameAvailable(std::string, CancellationToken) {
    return Stream<bool>::Just(true);
}

Stream<std::string> TovariFamilyServiceStub::LoadSubtitles(std::string, std::string) {
    return Stream<std::string>::Just(
        "00:00.000 --> 00:03.500\nexample subtitle line 1\n\n"
        "00:03.500 --> 00:06.500\nexample subtitle line 2\n");
}

// Passes no token to First, unlike CreateStubUser, so a caller has no way to cut the delay short.
Task<AuthorizationToken> TovariFamilyServiceStub::SharedLoginTokenExchange(Secret, Secret, std::string) {
    return ActAsNetwork(MakeStubToken()).First();
}

Task<AuthorizationToken> TovariFamilyServiceStub::CreateStubUser(CancellationToken token) {
    return ActAsNetwork(MakeStubToken()).First(std::move(token));
}

// Not a coroutine, so it throws from the call itself and not when a task is awaited.
Task<> TovariFamilyServiceStub::MigrateStubUser(std::string, Secret, std::string, CancellationToken) {
    throw InvalidOperationError("The offline family service can't hand an account over");
}

Stream<std::string> TovariFamilyServiceStub::UploadAppReport(std::string, std::string, std::string) {
    return Stream<std::string>::Just("{\n    \"lastUpdated\": 1650888243953\n}");
}

Stream<LearningPathPayload> TovariFamilyServiceStub::GetLearningPath(std::string, std::string, std::string) {
    return Stream<LearningPathPayload>::Just({});
}

Stream<std::string> TovariFamilyServiceStub::PostLearningPath(std::string, std::string, std::string,
                                                              LearningPathPayload) {
    return Stream<std::string>::Just("");
}

}  // namespace hub
