#include <gtest/gtest.h>

#include "accounts/login/SessionComparers.h"

namespace {

using namespace accounts;
using namespace engine;
using backend::AuthorizationToken;
using State = backend::SavedSession::State;

State Session(const std::function<void(State&)>& change = [](State&) {}) {
    AuthorizationToken token(Secret("access"), 3600, Secret("refresh"), "public", "Bearer");
    token.issued_at = 638000000000000000;
    State state{token, std::make_shared<backend::UserStudentInfo>("maja", "Maja")};
    change(state);
    return state;
}

TEST(SessionComparers, TellSessionsApartByWhatCountsInThem) {
    struct Case {
        const char* what;
        std::function<void(State&)> change;
        bool isSame;
    };
    const Case cases[] = {
        {"nothing", [](State&) {}, true},
        {"id token", [](State& state) { state.token->id_token = Secret("other"); }, true},
        {"device secret", [](State& state) { state.token->device_secret = Secret("other"); }, true},
        {"access token", [](State& state) { state.token->access_token = Secret("other"); }, false},
        {"refresh token", [](State& state) { state.token->refresh_token = Secret("other"); }, false},
        {"time", [](State& state) { ++state.token->issued_at; }, false},
        {"life", [](State& state) { ++state.token->expires_in; }, false},
        {"scope", [](State& state) { state.token->scope = "public more"; }, false},
        {"type", [](State& state) { state.token->token_type = "MAC"; }, false},
        {"no token", [](State& state) { state.token.reset(); }, false},
        {"user", [](State& state) { state.userInfo = std::make_shared<backend::UserStudentInfo>("ada", "Maja"); },
         false},
        {"role", [](State& state) { state.userInfo = std::make_shared<backend::UserTeacherInfo>("maja"); }, false},
        {"no user", [](State& state) { state.userInfo = nullptr; }, false},
    };
    const State session = Session();
    using Comparer = LoginAccessSaveEqualityComparer;
    for (const auto& [what, change, isSame] : cases) {
        const State other = Session(change);
        EXPECT_EQ(Comparer::Equals(&session, &other), isSame) << what;
        if (isSame) EXPECT_EQ(Comparer::GetHashCode(&session), Comparer::GetHashCode(&other)) << what;
    }
    EXPECT_FALSE(Comparer::Equals(&session, nullptr));
    EXPECT_TRUE(Comparer::Equals(nullptr, nullptr));
}

}  // namespace
