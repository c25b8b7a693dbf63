#include "hub/core/Session.h"

#include "engine/core/Crypto.h"
#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"

namespace hub {
namespace {

using namespace engine;

// Whose secrets go as soon as the disk knows who came after them.
constexpr char kFormerUsersKey[] = "FormerUsers";
// Earlier releases kept everybody's under that name.
constexpr char kSecretName[] = "TovariFamily.Session";

// So a login that fails, breaks off or begins under a locked keyring replaces nobody else's.
std::string SecretNameOf(const std::string& user) {
    return fmt::format("{}.{}", kSecretName, user);
}

// Whatever is unset is written as an empty value of its kind.
constexpr WriteOptions kStored{.unset = Unset::Empty, .secrets = Secrets::Revealed};

struct SessionSecrets {
    void SwapWith(SessionData& session) {
        if (!session.token) session.token.emplace();
        std::swap(access_token, session.token->access_token);
        std::swap(refresh_token, session.token->refresh_token);
        std::swap(token_id_token, session.token->id_token);
        std::swap(token_device_secret, session.token->device_secret);
        std::swap(deviceSecret, session.deviceSecret);
        std::swap(idToken, session.idToken);
    }

    // Whose they are, where the name doesn't say so.
    std::string user;
    Secret access_token;
    Secret refresh_token;
    Secret token_id_token;
    Secret token_device_secret;
    Secret deviceSecret;
    Secret idToken;
    ENGINE_FIELDS(user, access_token, refresh_token, token_id_token, token_device_secret, deviceSecret, idToken)
};

}  // namespace

std::optional<std::string> SessionData::userId() const {
    if (!userData || !userData->user) return std::nullopt;
    return userData->user->uuid;
}

bool SessionData::IsStubUser() const {
    return userData && userData->user && userData->user->IsStub();
}

void SessionData::GenerateDefaultUserId() {
    defaultUserId = "auto_" + Crypto::NewGuid();
}

Session::Session(framework::IDataStorage& storage, ISecretStore& secrets) : m_Storage(storage), m_Secrets(secrets) {
    Guarded("The saved login of the hub", [this] { Load(); });
}

std::string Session::GetUserIdOrDefault() const {
    const std::string user = Data.userId().value_or("");
    return user.empty() ? Data.defaultUserId : user;
}

bool Session::AreSecretsOutOfReach() const {
    return m_OutOfReach == Data.userId().value_or("") && !Data.HasToken();
}

std::string Session::ToString() const {
    return WriteJson(Data, {.unset = Unset::Empty}).dump(4);
}

void Session::Load() {
    if (!m_Storage.HasKey(kKey)) return;
    auto data = FromJsonText<SessionData>(m_Storage.GetString(kKey, ""));
    const std::string user = data.userId().value_or("");
    std::optional<std::string> outOfReach;
    bool isInOrder = false;
    try {
        isInOrder = ReadSecrets(data);
    } catch (const IOError& error) {
        outOfReach = user;
        Log::Warning(std::string("The saved login goes on without its token: ") + error.what());
    }
    Data = std::move(data);
    m_OutOfReach = outOfReach;
    // What an earlier release has kept may still be the user's own.
    if (isInOrder) ForgetFormerUsers();
    m_OnUserIdModified(Data.userId());
}

bool Session::ReadSecrets(SessionData& data) const {
    const std::string user = data.userId().value_or("");
    bool isInOrder = user.empty();
    for (const std::string& name : {SecretNameOf(user), std::string(kSecretName)}) {
        // An older value holds its secrets itself.
        if (user.empty() || data.HasToken()) break;
        const Secret kept = m_Secrets.Get(name);
        auto secrets = kept.IsEmpty() ? SessionSecrets() : FromJsonText<SessionSecrets>(kept.Reveal());
        if (secrets.user != user) continue;
        secrets.SwapWith(data);
        isInOrder = name != kSecretName;
    }
    return isInOrder;
}

bool Session::TakeLateSecrets() {
    if (!AreSecretsOutOfReach()) return false;
    try {
        const bool isInOrder = ReadSecrets(Data);
        m_OutOfReach.reset();
        if (isInOrder) ForgetFormerUsers();
    } catch (const IOError&) {
    } catch (const FormatError& error) {
        m_OutOfReach.reset();
        Log::Exception(error, "the late secrets of the saved login");
    }
    return Data.HasToken();
}

void Session::ForgetFormerUsers() {
    for (const std::string& former : Split(m_Storage.GetString(kFormerUsersKey, ""), ' ')) {
        if (former.empty() || former == Data.userId()) continue;
        for (const std::string& name : {SecretNameOf(former), std::string(kSecretName)}) m_Secrets.Remove(name);
    }
    m_Storage.DeleteKey(kFormerUsersKey);
}

void Session::Save() {
    if (const std::optional<SessionData> stored = Stored(); !stored || stored->userId() != Data.userId()) {
        AnnounceUser();
        const std::string former = stored ? stored->userId().value_or("") : "";
        if (!former.empty()) {
            m_Storage.SetString(kFormerUsersKey, m_Storage.GetString(kFormerUsersKey, "") + " " + former);
        }
    }
    SessionData data = Data;
    // Those of the offline twins are made up, and nobody should have to unlock a keyring for them.
    if (data.backendEnvironment != BackendEnvironment::stub) {
        SessionSecrets secrets{.user = data.userId().value_or("")};
        secrets.SwapWith(data);
        if (!secrets.user.empty() && !AreSecretsOutOfReach()) {
            m_Secrets.Set(SecretNameOf(secrets.user), Secret(ToJsonText(secrets, kStored)));
        }
    }
    // A full disk keeps nobody from playing: the preferences reach it once there is room.
    m_Storage.SetString(kKey, ToJsonText(data, kStored));
}

void Session::Delete() {
    const std::string user = Data.userId().value_or("");
    Data = {.backendEnvironment = Data.backendEnvironment};
    m_OutOfReach.reset();
    m_Storage.DeleteKey(kKey);
    for (const std::string& name : {SecretNameOf(user), std::string(kSecretName)}) m_Secrets.Remove(name);
    m_OnUserIdModified(Data.userId());
}

std::optional<SessionData> Session::Stored() const {
    const std::string text = m_Storage.GetString(kKey, "");
    if (text.empty()) return std::nullopt;
    try {
        return FromJsonText<SessionData>(text);
    } catch (const FormatError&) {
        return std::nullopt;
    }
}

}  // namespace hub
