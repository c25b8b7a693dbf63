#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Record.h"
#include "profiles/cloud/DateTime.h"

namespace backend {

// What an account server grants, for the school and the hub alike. The fields' names are on the wire and on disks.
// Its times are those of the local clock. Left alone it was issued in the year 1, and so has expired.
struct AuthorizationToken {
    AuthorizationToken() = default;
    AuthorizationToken(engine::Secret accessToken, int expiresIn, engine::Secret refreshToken, std::string scopes,
                       std::string tokenType);

    const engine::Secret& AccessToken() const { return access_token; }
    int ExpiresIn() const { return expires_in; }
    const engine::Secret& RefreshToken() const { return refresh_token; }
    const std::string& TokenType() const { return token_type; }
    const engine::Secret& IdToken() const { return id_token; }
    const engine::Secret& DeviceSecret() const { return device_secret; }
    std::vector<std::string> Scope() const;
    bool IssuedAtIsNull() const { return issued_at == 0; }
    profiles::DateTime IssuedAt() const;
    profiles::DateTime ExpiresAt() const;
    bool Expired() const;
    // Of the four secrets, only the lengths.
    std::string ToString() const;

    void SetIssuedAt(profiles::DateTime time);
    // Now, unless it has a time already that has come.
    void StampIfUnstamped();
    // Takes every value of the newer one, also the empty ones.
    void Refresh(const AuthorizationToken& refreshToken);

    engine::Secret access_token;
    int expires_in = 0;          // Seconds.
    std::int64_t issued_at = 0;  // Tenths of a microsecond since the year 1 began.
    engine::Secret refresh_token;
    std::string scope;
    std::string token_type;
    engine::Secret id_token;
    engine::Secret device_secret;
    ENGINE_FIELDS(access_token, expires_in, issued_at, refresh_token, scope, token_type, id_token, device_secret)
};

// A refresh changes a token in place, so the same object means the same session.
using AuthorizationTokenPtr = std::shared_ptr<AuthorizationToken>;

}  // namespace backend
