#include "hub/support/Children.h"

#include "engine/core/Strings.h"

namespace test {

using namespace engine;
using namespace profiles;

struct Children::Synchronizer : ProfileSynchronizerStub {
    Synchronizer(Children& home, const ProfilePtr& profile) : ProfileSynchronizerStub(profile), children(home) {}
    ~Synchronizer() override { End(); }

    Task<SynchronizationState> SynchronizeState(SynchronizationState, int, CancellationToken) override {
        const auto failure = children.failures.find(Entity()->Nickname());
        if (failure == children.failures.end()) return CompletedTask(SynchronizationState::Synchronized);
        return FailedTask<SynchronizationState>(
            SynchronizationException(SynchronizationState::Faulted, failure->second));
    }
    void ForgetLocal() override { children.saves.erase(Entity()->Id()); }

    Children& children;
};

std::vector<ProfilePtr> Children::Profiles(const std::vector<std::string>& names) {
    std::vector<ProfilePtr> children;
    for (const std::string& name : names) children.push_back(std::make_shared<Profile>(ToLower(name), name));
    return children;
}

Children::Children(std::vector<std::string> names)
    : m_Service(Profiles(names), ProfileServiceStub::kDefaultDelay),
      m_Synchronizers(std::make_shared<FuncFactory<ProfileSynchronizerPtr, ProfilePtr>>(
          [this](const ProfilePtr& profile) { return std::make_shared<Synchronizer>(*this, profile); })) {
    for (const ProfilePtr& child : Profiles(names)) {
        m_List.Add(child);
        saves[child->Id()] = child->Nickname() + "'s save";
    }
}

std::string Children::Names() const {
    std::vector<std::string> names;
    for (const ProfilePtr& child : m_List.Profiles()) names.push_back(child->Nickname());
    return Join(names, " ");
}

}  // namespace test
