#pragma once

#include <string>
#include <vector>

#include "engine/tasks/Subject.h"
#include "profiles/model/IProfileManager.h"

namespace profiles {

// The plain list, in memory. Without a capacity it takes no profile.
// Add never raises the capacity, but a stored list always fits: no child is dropped for want of room.
class ProfileManager : public IProfileManager {
public:
    explicit ProfileManager(int capacity = 0) : m_Capacity(capacity) {}
    explicit ProfileManager(std::vector<ProfilePtr> profiles);

    ProfileEvent& onAdded() override { return m_OnAdded; }
    ProfileEvent& onRemoved() override { return m_OnRemoved; }
    ProfileEvent& onUpdated() override { return m_OnUpdated; }
    ProfileEvent& onSelected() override { return m_OnSelected; }
    engine::Stream<ProfileManagerStatePtr> States() override;

    const std::vector<ProfilePtr>& Profiles() const override { return m_Profiles; }
    int Capacity() const override { return m_Capacity; }
    ProfilePtr Current() const override { return Get(m_Current); }
    ProfilePtr Get(std::string_view id) const override;
    ProfileManagerStatePtr GetState() override;

    void Add(ProfilePtr profile) override;
    void AddMissing(const std::vector<ProfilePtr>& profiles) override;
    void SetCurrent(ProfilePtr profile) override;
    void Update(ProfilePtr profile) override;
    void Remove(ProfilePtr profile) override;
    void Clear() override;
    void SetState(ProfileManagerStatePtr state) override;

private:
    void Append(const ProfilePtr& profile);
    void GrowToFit();
    void Announce(const ProfileEvent& event, const ProfilePtr& profile);
    void NotifyObservers();

    std::vector<ProfilePtr> m_Profiles;
    int m_Capacity = 0;
    std::string m_Current;
    ProfileEvent m_OnAdded;
    ProfileEvent m_OnRemoved;
    ProfileEvent m_OnUpdated;
    ProfileEvent m_OnSelected;
    engine::Subject<ProfileManagerStatePtr> m_Changes;
    ProfileManagerStatePtr m_LastAnnounced;
};

}  // namespace profiles
