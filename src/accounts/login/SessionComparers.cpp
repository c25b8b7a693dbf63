#include "accounts/login/SessionComparers.h"

#include <functional>
#include <string>
#include <tuple>

namespace accounts {

using backend::AuthorizationToken;
using backend::UserInfoBase;

namespace {

constexpr std::uint32_t kFactor = 397;

std::uint32_t HashOf(const std::string& text) {
    return text.empty() ? 0 : static_cast<std::uint32_t>(std::hash<std::string>()(text));
}

auto ValuesOf(const AuthorizationToken& token) {
    return std::tie(token.access_token.Reveal(), token.expires_in, token.issued_at, token.refresh_token.Reveal(),
                    token.scope, token.token_type);
}

const AuthorizationToken* TokenOf(const backend::SavedSession::State& state) {
    return state.token ? &*state.token : nullptr;
}

bool IsSameUser(const backend::UserInfoPtr& x, const backend::UserInfoPtr& y) {
    const auto* const first = dynamic_cast<const UserInfoBase*>(x.get());
    const auto* const second = dynamic_cast<const UserInfoBase*>(y.get());
    return first && second ? *first == *second : x == y;
}

}  // namespace

bool AuthorizationTokenEqualityComparer::Equals(const AuthorizationToken* x, const AuthorizationToken* y) {
    return x && y ? ValuesOf(*x) == ValuesOf(*y) : x == y;
}

std::uint32_t AuthorizationTokenEqualityComparer::GetHashCode(const AuthorizationToken* token) {
    if (!token) return 0;
    std::uint32_t hash = HashOf(token->access_token.Reveal());
    for (const std::uint32_t part :
         {static_cast<std::uint32_t>(token->expires_in),
          static_cast<std::uint32_t>(std::hash<std::int64_t>()(token->issued_at)),
          HashOf(token->refresh_token.Reveal()), HashOf(token->scope), HashOf(token->token_type)}) {
        hash = hash * kFactor ^ part;
    }
    return hash;
}

bool LoginAccessSaveEqualityComparer::Equals(const State* x, const State* y) {
    if (!x || !y) return x == y;
    return IsSameUser(x->userInfo, y->userInfo) && AuthorizationTokenEqualityComparer::Equals(TokenOf(*x), TokenOf(*y));
}

std::uint32_t LoginAccessSaveEqualityComparer::GetHashCode(const State* state) {
    if (!state) return 0;
    const std::uint32_t token = AuthorizationTokenEqualityComparer::GetHashCode(TokenOf(*state));
    return token * kFactor ^ (state->userInfo ? HashOf(state->userInfo->Id()) : 0);
}

}  // namespace accounts
