/*
 * Keeps the current kind of user and passes it to the observers. The constructor announces its
 * default, and Initialize loads the stored kind and announces again, so observers must bear being
 * told the same twice.
 */
#include "accounts/base/UserTypeManager.h"

#include "engine/core/Guarded.h"
#include "engine/core/Log.h"
#include "framework/persistence/DataStorageRecoveryExtensions.h"

namespace accounts {

using namespace engine;

namespace {

const framework::StoredType<UserTypeManager::State> storedType{"UserTypeManager/State",
                                                               "Corvane.AccountServices.Login"};

bool IsKnown(UserType userType) {
    // The numbers must stay without gaps for this check. A stored 3 is refused, and a kind added
    // after Parent needs a new upper bound.
    return userType >= UserType::Student && userType <= UserType::Parent;
}

}  // namespace

UserTypeManager::UserTypeManager(framework::IFullDataStorage& storage, std::vector<IUserTypeObserver*> observers,
                                 accounts::UserType userType)
    : m_Storage(storage), m_Observers(std::move(observers)) {
    m_State->userType = userType;
    Notify();
}

void UserTypeManager::Initialize() {
    LoadState();
    Guarded("the announcement of the stored user type", [this] { Notify(); });
}

void UserTypeManager::SetUserType(accounts::UserType userType) {
    if (m_State->userType == userType) return;
    m_State->userType = userType;
    Notify();
    SaveState();
}

void UserTypeManager::LoadState() {
    if (!m_Storage.HasKey(kStorageKey)) return;
    const auto stored = framework::GetSafe<State>(m_Storage, kStorageKey, {}, [this] { return m_State; });
    if (IsKnown(stored->userType)) {
        // This replaces the state object, so a pointer from an earlier GetState stays with the old
        // one. SetUserType changes the object in place.
        m_State = stored;
    } else {
        Log::Error("The stored user type is unknown");
    }
}

void UserTypeManager::SaveState() {
    m_Storage.Set(kStorageKey, m_State);
}

void UserTypeManager::Notify() {
    for (IUserTypeObserver* observer : m_Observers) observer->OnUserType(m_State->userType);
}

}  // namespace accounts
