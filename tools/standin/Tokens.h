#pragma once

#include <string>

#include "engine/core/Secret.h"
#include "standin/Shelf.h"

namespace standin {

// The bearer tokens, whose they are and how long: an account server grants them, every other service asks.
// Only their digests are kept.
class Tokens {
public:
    explicit Tokens(const Setting& setting) : m_Setting(setting), m_Grants(setting, "grants") {}

    // Empty for a token that isn't good, or no longer.
    std::string Find(const engine::Secret& token) const;
    // Refuses a call without a good token with 401.
    std::string UserOf(const Call& call) const;

    engine::Secret Issue(const std::string& user);
    // For a token of a form that its issuer has chosen.
    void Grant(const engine::Secret& token, const std::string& user);
    void Revoke(const engine::Secret& token);

private:
    struct Bearer {
        std::string user;
        std::time_t until = 0;
        ENGINE_FIELDS(user, until)
    };

    std::time_t Now() const { return std::chrono::system_clock::to_time_t(m_Setting.now()); }

    const Setting& m_Setting;
    Shelf<Bearer> m_Grants;
};

}  // namespace standin
