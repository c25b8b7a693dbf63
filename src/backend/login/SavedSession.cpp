#include "backend/login/SavedSession.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "framework/persistence/Serializors.h"

namespace backend {
namespace {

using namespace engine;

constexpr WriteOptions kRevealed{.secrets = Secrets::Revealed};

// They reach the disk before the store does. After a crash in between, the id tells that they are another's.
struct SessionSecrets {
    void SwapWith(AuthorizationToken& token) {
        std::swap(access_token, token.access_token);
        std::swap(refresh_token, token.refresh_token);
        std::swap(id_token, token.id_token);
        std::swap(device_secret, token.device_secret);
    }

    std::string user;
    Secret access_token;
    Secret refresh_token;
    Secret id_token;
    Secret device_secret;
    ENGINE_FIELDS(user, access_token, refresh_token, id_token, device_secret)
};

std::string IdOf(const UserInfoPtr& user) {
    return user ? user->Id() : "";
}

}  // namespace

std::optional<SavedSession::State> SavedSession::Load() const {
    if (!m_Storage.HasKey(kKey)) return std::nullopt;
    State state;
    ReadJson(framework::JsonSerializor().Deserialize(m_Storage.GetString(kKey, "")), state);
    // An older value holds its secrets itself.
    if (!state.token || !state.token->access_token.IsEmpty()) return state;

    if (const Secret kept = m_Secrets.Get(kKey); !kept.IsEmpty()) {
        SessionSecrets secrets = FromJsonText<SessionSecrets>(kept.Reveal());
        secrets.SwapWith(*state.token);
        if (secrets.user == IdOf(state.userInfo)) return state;
    }
    Log::Warning("The stored session is passed over: its token can't be had");
    return std::nullopt;
}

void SavedSession::Save(State state) {
    SessionSecrets secrets{IdOf(state.userInfo)};
    if (state.token) secrets.SwapWith(*state.token);
    m_Secrets.Set(kKey, Secret(ToJsonText(secrets, kRevealed)));
    // The token's secrets are empty by now.
    m_Storage.SetString(kKey, ToJsonText(state, kRevealed));
}

void SavedSession::Delete() {
    m_Storage.DeleteKey(kKey);
    m_Secrets.Remove(kKey);
}

}  // namespace backend
