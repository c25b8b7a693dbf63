#pragma once

#include <optional>

#include "backend/oauth/AuthorizationToken.h"
#include "backend/users/UserInfo.h"
#include "engine/os/SecretStore.h"
#include "framework/persistence/IDataStorage.h"

namespace backend {

// A session between two starts. The user and the token's times are a value of the store, which a diagnostics report
// uploads; the token's four secrets are in the secret store. Whoever deletes the session does it here, so both go.
class SavedSession {
public:
    static constexpr char kKey[] = "LoginAccess.Save";

    struct State {
        std::optional<AuthorizationToken> token;
        UserInfoPtr userInfo;
        ENGINE_FIELDS(token, userInfo)
    };

    SavedSession(framework::IDataStorage& storage, engine::ISecretStore& secrets)
        : m_Storage(storage), m_Secrets(secrets) {}

    // None also while its secrets can't be had, as under a locked keyring. An unreadable one is a FormatError.
    std::optional<State> Load() const;
    void Save(State state);
    void Delete();

private:
    framework::IDataStorage& m_Storage;
    engine::ISecretStore& m_Secrets;
};

}  // namespace backend
