#pragma once

#include <cstdint>

#include "backend/login/SavedSession.h"

// Whether two sessions are the same one, by what they hold. None equals only none. For tools; the program compares
// none.
namespace accounts {

// Two tokens that differ only in the id token or the device secret are equal.
struct AuthorizationTokenEqualityComparer {
    static bool Equals(const backend::AuthorizationToken* x, const backend::AuthorizationToken* y);
    static std::uint32_t GetHashCode(const backend::AuthorizationToken* token);
};

struct LoginAccessSaveEqualityComparer {
    using State = backend::SavedSession::State;

    static bool Equals(const State* x, const State* y);
    static std::uint32_t GetHashCode(const State* state);
};

}  // namespace accounts
