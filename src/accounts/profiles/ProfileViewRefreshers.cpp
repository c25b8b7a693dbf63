/*
 * Carries profile and user changes from the managers' events to the views. Each refresher
 * subscribes when initialised and then shows the present state itself, since the event tells only
 * of later changes. Profiles are turned into view data on the way, and ProfileViews hands that to
 * every view still alive.
 */
#include "accounts/profiles/ProfileViewRefreshers.h"

#include "accounts/profiles/ProfileExtensions.h"

namespace accounts {

using namespace engine;
using profiles::IProfile;
using profiles::ProfilePtr;

ProfileViews::ProfileViews(const std::vector<IProfileView*>& views) {
    for (IProfileView* view : views) Add(*view);
}

void ProfileViews::Add(IProfileView& view) {
    // The view pointer alone can't tell whether its object is gone, so a Ref to the same object as
    // a Component is kept beside it. A view that is no Component gets an empty Ref and is never
    // shown anything.
    m_Views.push_back({&view, dynamic_cast<Component*>(&view)});
}

void ProfileViews::Remove(const IProfileView& view) {
    std::erase_if(m_Views, [&view](const Entry& entry) { return entry.view == &view; });
}

void ProfileViews::Show(const ProfileViewData& profile) const {
    // A copy, since a view may tell somebody who changes the list.
    for (const Entry& entry : std::vector(m_Views)) {
        if (entry.component) entry.view->SetProfile(profile);
    }
}

void ProfileRefresher::Follow(profiles::IProfileManager::ProfileEvent& event) {
    m_Listening = event.Subscribe(WhileAlive([this](const ProfilePtr& profile) { OnProfileRefreshed(profile); }));
}

void ProfileRefresher::OnProfileRefreshed(const ProfilePtr& profile) {
    m_Views.Show(ToViewData(*profile, m_ProfileAvatarBundle, false));
}

void CurrentProfileSelectedViewRefresher::Initialize() {
    Follow(m_ProfileManager.onSelected());
    // There may be no current profile yet; the views then stay as they are until the event comes.
    if (const ProfilePtr current = m_ProfileManager.Current()) OnProfileRefreshed(current);
}

void CurrentProfileViewRefresher::Initialize() {
    Follow(m_ProfileManager.onUpdated());
    if (const ProfilePtr current = m_ProfileManager.Current()) OnProfileRefreshed(current);
}

void ProfileViewRefresher::Initialize() {
    Follow(m_ProfileManager.onUpdated());
    // Offers every profile, but the override below lets through only the one that equals
    // m_Profile: of three different profiles, one reaches the views.
    for (const ProfilePtr& profile : std::vector(m_ProfileManager.Profiles())) OnProfileRefreshed(profile);
}

void ProfileViewRefresher::Add(IProfileView& view) {
    m_Views.Add(view);
    view.SetProfile(ToViewData(m_Profile, m_ProfileAvatarBundle, false));
}

void ProfileViewRefresher::OnProfileRefreshed(const ProfilePtr& profile) {
    if (*profile == m_Profile) ProfileRefresher::OnProfileRefreshed(profile);
}

void ProfileUserViewRefresher::Initialize() {
    m_Listening = m_LoginAccess.OnCurrentUserChanged.Subscribe(
        WhileAlive([this](const backend::UserInfoPtr& user) { OnUserChanged(user); }));
    OnUserChanged(m_LoginAccess.CurrentUser());
}

void ProfileUserViewRefresher::OnUserChanged(const backend::UserInfoPtr& user) const {
    // Without a user the views get empty data, which clears the name of the one before.
    m_Views.Show(user ? ProfileViewData{.id = user->Id(), .name = user->UserName()} : ProfileViewData());
}

}  // namespace accounts
