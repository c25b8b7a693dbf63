#pragma once

#include <vector>

#include "accounts/profiles/IProfileView.h"
#include "accounts/profiles/ProfileAvatarBundle.h"
#include "backend/login/ILoginAccessController.h"
#include "engine/container/Container.h"
#include "engine/scene/Component.h"
#include "profiles/model/IProfileManager.h"

// Services that keep the profile views of their container up to date. A scene gets one by a ProfileViewContext.
namespace accounts {

// The views that a refresher fills. One that has gone with its scene object is passed over.
class ProfileViews {
public:
    explicit ProfileViews(const std::vector<IProfileView*>& views);

    void Add(IProfileView& view);
    void Remove(const IProfileView& view);
    void Show(const ProfileViewData& profile) const;

private:
    struct Entry {
        IProfileView* view;
        engine::Ref<engine::Component> component;
    };
    std::vector<Entry> m_Views;
};

// What the three that follow the list of profiles share.
class ProfileRefresher : public engine::IInitializable, public engine::IDisposable, public engine::Owner {
public:
    ProfileRefresher(profiles::IProfileManager& profileManager, const ProfileAvatarBundle& profileAvatarBundle,
                     std::vector<IProfileView*> views)
        : m_ProfileManager(profileManager), m_ProfileAvatarBundle(profileAvatarBundle), m_Views(views) {}
    ~ProfileRefresher() override { End(); }

    void Dispose() override { m_Listening.Cancel(); }

protected:
    // From now on every profile that the event tells of is handed to `OnProfileRefreshed`.
    void Follow(profiles::IProfileManager::ProfileEvent& event);
    virtual void OnProfileRefreshed(const profiles::ProfilePtr& profile);

    profiles::IProfileManager& m_ProfileManager;
    const ProfileAvatarBundle& m_ProfileAvatarBundle;
    ProfileViews m_Views;

private:
    engine::Subscription m_Listening;
};

// Shows the current profile, and the next one as soon as another becomes current.
class CurrentProfileSelectedViewRefresher final : public ProfileRefresher {
public:
    using ProfileRefresher::ProfileRefresher;
    void Initialize() override;
};

// Shows the current profile at first, and then whichever is updated, current or not: it suits a list of one.
class CurrentProfileViewRefresher final : public ProfileRefresher {
public:
    using ProfileRefresher::ProfileRefresher;
    void Initialize() override;
};

// Shows one profile, and every change of it.
class ProfileViewRefresher final : public ProfileRefresher {
public:
    ProfileViewRefresher(profiles::IProfile& profile, profiles::IProfileManager& profileManager,
                         const ProfileAvatarBundle& profileAvatarBundle, std::vector<IProfileView*> views)
        : ProfileRefresher(profileManager, profileAvatarBundle, views), m_Profile(profile) {}

    void Initialize() override;
    // The view shows the profile at once.
    void Add(IProfileView& view);
    // The view keeps what it shows.
    void Remove(const IProfileView& view) { m_Views.Remove(view); }

private:
    void OnProfileRefreshed(const profiles::ProfilePtr& profile) override;

    profiles::IProfile& m_Profile;
};

// Shows the name of the user who is logged in, or an empty one.
class ProfileUserViewRefresher final : public engine::IInitializable, public engine::IDisposable, public engine::Owner {
public:
    ProfileUserViewRefresher(backend::ILoginAccessController& loginAccess, std::vector<IProfileView*> views)
        : m_LoginAccess(loginAccess), m_Views(views) {}
    ~ProfileUserViewRefresher() override { End(); }

    void Initialize() override;
    void Dispose() override { m_Listening.Cancel(); }

private:
    void OnUserChanged(const backend::UserInfoPtr& user) const;

    backend::ILoginAccessController& m_LoginAccess;
    ProfileViews m_Views;
    engine::Subscription m_Listening;
};

}  // namespace accounts
