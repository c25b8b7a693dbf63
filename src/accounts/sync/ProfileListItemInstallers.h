#pragma once

#include "accounts/profiles/ProfileListItemView.h"
#include "accounts/profiles/SynchronizationStatusView.h"

// What the rows of a list of profiles need, for a host that gives each row a container of its own. Ours doesn't.
namespace accounts {

// Binds a ProfileListItemView::Factory, whose rows keep up with their profile. They begin as roots of the active scene.
struct ProfileListItemViewFactoryInstaller {
    void InstallBindings(engine::Container& container) const;

    engine::ui::Node profileListItemViewPrefab = engine::ui::Embed<ProfileListItemView>("Row");
};

struct ProfileListItemViewInstaller {
    void InstallBindings(engine::Container& container) const;

    profiles::ProfilePtr profile;
};

// Lets a row show how its synchroniser is doing. Without one, the sign for that is hidden.
struct ProfileListItemSynchonizationStatusInstaller {
    void InstallBindings(engine::Container& container) const;

    engine::Ref<SynchronizationStatusView> statusView;
    profiles::ProfileSynchronizerPtr synchronizer{};
};

// Both of these two.
struct ProfileListItemViewWithSynchronizationInstaller {
    void InstallBindings(engine::Container& container) const;

    engine::Ref<SynchronizationStatusView> statusView;
    profiles::ProfileSynchronizerPtr profileSynchronizer;
};

}  // namespace accounts
