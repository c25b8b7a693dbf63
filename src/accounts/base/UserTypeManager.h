#pragma once

#include <memory>
#include <vector>

#include "accounts/base/UserType.h"
#include "engine/container/Lifecycle.h"
#include "framework/persistence/IStateable.h"
#include "framework/persistence/StoredRecord.h"

namespace framework {
class IFullDataStorage;
}

namespace accounts {

// Remembers the kind of user between two starts, and tells the observers.
// Left alone it is a teacher. A stored value that can't be used is logged, and changes nothing.
class UserTypeManager : public IUserTypeManager, public engine::IInitializable {
public:
    struct State : framework::StoredRecord<State> {
        accounts::UserType userType = accounts::UserType::Student;
        ENGINE_FIELDS(userType)

        bool operator==(const State& other) const { return userType == other.userType; }
    };

    static constexpr char kStorageKey[] = "UserType";

    UserTypeManager(framework::IFullDataStorage& storage, std::vector<IUserTypeObserver*> observers,
                    accounts::UserType userType = accounts::UserType::Teacher);

    accounts::UserType UserType() const override { return m_State->userType; }
    std::shared_ptr<State> GetState() const { return m_State; }

    void Initialize() override;
    void SetUserType(accounts::UserType userType) override;
    // Tells nobody, and stores nothing.
    void SetState(const State& state) { m_State->userType = state.userType; }

private:
    void LoadState();
    void SaveState();
    void Notify();

    framework::IFullDataStorage& m_Storage;
    std::vector<IUserTypeObserver*> m_Observers;
    std::shared_ptr<State> m_State = std::make_shared<State>();
};

}  // namespace accounts
