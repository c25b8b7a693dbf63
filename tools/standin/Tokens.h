#pragma once

#include <string>

#include "engine/core/Secret.h"
#include "standin/Shelf.h"

namespace standin {

// The bearer tokens that are good, and whose they are: an account server grants them, every other service asks.
// Only their digests are kept.
class Tokens {
public:
    explicit Tokens(const Setting& setting) : m_Users(setting, "tokens") {}

    // Empty for a token that isn't good.
    std::string Find(const engine::Secret& token) const;
    // Refuses a call without a good token with 401.
    std::string UserOf(const Call& call) const;

    engine::Secret Issue(const std::string& user);
    // For a token of a form that its issuer has chosen.
    void Grant(const engine::Secret& token, const std::string& user);
    void Revoke(const engine::Secret& token);

private:
    Shelf<std::string> m_Users;
};

}  // namespace standin
