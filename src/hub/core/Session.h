#pragma once

#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/os/SecretStore.h"
#include "framework/persistence/IDataStorage.h"
#include "hub/core/AuthorizationToken.h"
#include "hub/core/BackendSettings.h"
#include "hub/core/User.h"

namespace hub {

class IUserIdProvider {
public:
    // Carries the new id, or none.
    using UserIdEvent = engine::Event<const std::optional<std::string>&>;

    virtual ~IUserIdProvider() = default;

    virtual UserIdEvent& OnUserIdModified() = 0;
    virtual std::string GetUserIdOrDefault() const = 0;
};

class IAuthorizationTokenProvider {
public:
    virtual ~IAuthorizationTokenProvider() = default;

    // Of whoever is logged in, or none.
    virtual const std::optional<hub::AuthorizationToken>& AuthorizationToken() const = 0;
};

// Who is logged in at the hub, and how often it was started. "Logged in" means that there is a user, not a token.
// The names are in the preferences: they stay.
struct SessionData {
    // None differs from an empty id, which a logged-out session has after a restart.
    std::optional<std::string> userId() const;
    bool IsStubUser() const;
    // An access token, that is: without one nobody can be asked about the user.
    bool HasToken() const { return token && !token->access_token.IsEmpty(); }
    void GenerateDefaultUserId();

    // Names the family until it has an account.
    std::string defaultUserId;
    std::optional<AuthorizationToken> token;
    engine::Secret deviceSecret;
    engine::Secret idToken;
    BackendEnvironment backendEnvironment = BackendEnvironment::production;
    int sessionCount = 0;
    std::optional<UserData> userData;
    ENGINE_FIELDS(defaultUserId, token, deviceSecret, idToken, backendEnvironment, sessionCount, userData)
};

// The session between two starts: a value of the store, and its secrets in the secret store. It is read when this is
// made, and written only by Save. A value that can't be read is logged, and counts as none.
class Session : public IUserIdProvider, public IAuthorizationTokenProvider {
public:
    static constexpr char kKey[] = "Session";

    Session(framework::IDataStorage& storage, engine::ISecretStore& secrets);

    UserIdEvent& OnUserIdModified() override { return m_OnUserIdModified; }
    std::string GetUserIdOrDefault() const override;
    const std::optional<hub::AuthorizationToken>& AuthorizationToken() const override { return Data.token; }
    const engine::Secret& DeviceSecret() const { return Data.deviceSecret; }
    const engine::Secret& IdToken() const { return Data.idToken; }
    // Whether the secrets may still be there, although this start couldn't read them. The next one may, and so may
    // TakeLateSecrets: it answers whether there is a token now.
    bool AreSecretsOutOfReach() const;
    bool TakeLateSecrets();
    framework::IDataStorage& Storage() const { return m_Storage; }
    // Without the secrets.
    std::string ToString() const;
    // As the store has it, also without them. One that can't be read counts as none.
    std::optional<SessionData> Stored() const;

    void Initialize() { Load(); }
    // A value that can't be read is a FormatError, and changes nothing.
    void Load();
    // Tells everybody first, if the store has another user.
    void Save();
    // Who it is from now on, while the store still has the former one.
    void AnnounceUser() { m_OnUserIdModified(GetUserIdOrDefault()); }
    // Forgets the user, here and in the store, but not which environment this is. No other value is touched.
    void Delete();

    SessionData Data;

private:
    // Answers whether they were in their place.
    bool ReadSecrets(SessionData& data) const;
    void ForgetFormerUsers();

    framework::IDataStorage& m_Storage;
    engine::ISecretStore& m_Secrets;
    // The user whose secrets this start couldn't read.
    std::optional<std::string> m_OutOfReach;
    UserIdEvent m_OnUserIdModified;
};

}  // namespace hub
