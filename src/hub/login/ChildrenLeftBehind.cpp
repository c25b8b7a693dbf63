#include "hub/login/ChildrenLeftBehind.h"

#include <algorithm>
#include <optional>

#include "hub/core/ProfileAutoStateTransferor.h"
#include "hub/core/Session.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/profiles/ChangeChild.h"
#include "hub/profiles/ProfileExtensions.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {
namespace {

using namespace engine;
using profiles::IProfile;
using profiles::ISyncProfileManager;
using profiles::ProfilePtr;

constexpr char kKey[] = "ChildrenLeftBehind";

struct Waiting {
    std::string account;
    profiles::ProfileManagerState list;
    ENGINE_FIELDS(account, list)
};

std::optional<Waiting> Load(const TovariFamilyManager& manager) {
    framework::IDataStorage& storage = manager.Session->Storage();
    if (!storage.HasKey(kKey)) return std::nullopt;
    std::optional<Waiting> waiting;
    Guarded("the children of a lost account", [&] { waiting = FromJsonText<Waiting>(storage.GetString(kKey, "")); });
    return waiting;
}

void Store(const TovariFamilyManager& manager, const Waiting& waiting) {
    framework::IDataStorage& storage = manager.Session->Storage();
    waiting.list.profiles.empty() ? storage.DeleteKey(kKey) : storage.SetString(kKey, ToJsonText(waiting));
}

ProfilePtr NamesakeOf(const IProfile& child, const ISyncProfileManager& list) {
    const auto found = std::ranges::find(list.Profiles(), child.Nickname(), &IProfile::Nickname);
    return found != list.Profiles().end() ? *found : nullptr;
}

}  // namespace

void ChildrenLeftBehind::Remember(const TovariFamilyManager& manager) {
    if (manager.ProfileManager->Count() == 0) return;
    Store(manager, {manager.Session->Data.userId().value_or(""), *manager.ProfileManager->GetState()});
}

void ChildrenLeftBehind::Return(const TovariFamilyManager& manager) {
    const std::optional<Waiting> waiting = Load(manager);
    if (!waiting || waiting->account != manager.Session->Data.userId()) return;
    ISyncProfileManager& list = *manager.ProfileManager;
    list.AddMissing({waiting->list.profiles.begin(), waiting->list.profiles.end()});
    if (const ProfilePtr player = list.Get(waiting->list.current)) list.SetCurrent(player);
    Store(manager, {});
}

Task<> ChildrenLeftBehind::Join(const TovariFamilyManager& manager) {
    std::optional<Waiting> waiting = Load(manager);
    if (!waiting) co_return;
    ISyncProfileManager& list = *manager.ProfileManager;
    auto& children = waiting->list.profiles;
    while (!children.empty()) {
        const ProfilePtr child = children.front();
        ProfilePtr here = NamesakeOf(*child, list);
        if (!here && list.Count() >= list.Capacity()) co_return;
        if (!here) here = co_await list.SynchronizedCreate(child->Nickname(), {});
        ProfileAutoStateTransferor(*manager.ProfileStateManagerFactory).Share(child, here);
        if (child->Id() == waiting->list.current) list.SetCurrent(here);
        if (GetEmoteId(*here).empty()) {
            co_await ChangeChild(&list, here, [child](IProfile& profile) {
                SetAvatar(profile, GetEmoteId(*child));
                SetBirthday(profile, GetBirthday(*child));
            });
        }
        children.erase(children.begin());
        Store(manager, *waiting);
    }
}

}  // namespace hub
