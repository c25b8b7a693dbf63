#pragma once

#include <string_view>
#include <vector>

#include "engine/tasks/Stream.h"
#include "framework/persistence/IStateable.h"
#include "profiles/model/ProfileManagerState.h"

namespace profiles {

// The profiles of one device or account, in order, and which of them is current. Profiles are found by their id.
// A change raises its event first, and then gives the observers a copy of the whole list. SetState tells nobody.
// What it refuses is a ProfileException, and changes nothing.
class IProfileManager : public framework::IStateable<ProfileManagerState> {
public:
    using ProfileEvent = engine::Event<const ProfilePtr&>;

    virtual ProfileEvent& onAdded() = 0;
    virtual ProfileEvent& onRemoved() = 0;
    virtual ProfileEvent& onUpdated() = 0;
    virtual ProfileEvent& onSelected() = 0;
    // Tells the present state at once. An observer may change the list: nobody then hears the older state last.
    virtual engine::Stream<ProfileManagerStatePtr> States() = 0;

    // Copy it before a loop that waits, adds or removes.
    virtual const std::vector<ProfilePtr>& Profiles() const = 0;
    virtual int Capacity() const = 0;
    // Both may answer none.
    virtual ProfilePtr Current() const = 0;
    virtual ProfilePtr Get(std::string_view id) const = 0;
    int Count() const { return static_cast<int>(Profiles().size()); }
    bool Contains(const IProfile& profile) const { return Get(profile.Id()) != nullptr; }

    virtual void Add(ProfilePtr profile) = 0;
    // Adds those that aren't listed. Each raises onAdded, but the observers get one copy of the list, at the end.
    virtual void AddMissing(const std::vector<ProfilePtr>& profiles) = 0;
    virtual void SetCurrent(ProfilePtr profile) = 0;
    // Only announces that the profile has changed: the listed object stays.
    virtual void Update(ProfilePtr profile) = 0;
    virtual void Remove(ProfilePtr profile) = 0;
    // Raises no onRemoved.
    virtual void Clear() = 0;

    void AddAndSelect(const ProfilePtr& profile) {
        Add(profile);
        SetCurrent(profile);
    }
};

}  // namespace profiles
