/*
 * Fills the selector with the profiles sorted by nickname and turns the id that it reports back
 * into the current profile. Inject has to run before Start, which subscribes to the services and
 * then does the first fill.
 */
#include "accounts/profiles/ProfileSelectorController.h"

#include "accounts/profiles/ProfileExtensions.h"
#include "accounts/profiles/SortByText.h"
#include "engine/container/Container.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace accounts {

using namespace engine;
using profiles::ProfilePtr;

void ProfileSelectorController::RefreshPopulation() {
    std::vector<ProfilePtr> sorted = m_ProfileManager->Profiles();
    SortByText(sorted, *m_LocaleManager, &profiles::IProfile::Nickname);
    // This also makes sure that there is a current profile whose id can be read for the selection
    // below.
    if (!sorted.empty() && !m_ProfileManager->Current()) m_ProfileManager->SetCurrent(sorted.front());

    // Populate only adds and updates, so the former user's profiles would stay without this.
    profileSelectorView->RemoveAllProfiles();
    std::vector<ProfileViewData> shown;
    for (const ProfilePtr& profile : sorted) {
        shown.push_back({.id = profile->Id(),
                         .name = profile->Nickname(),
                         .avatar = m_ProfileAvatarBundle->GetAvatar(GetAvatar(*profile))});
    }
    if (shown.empty()) return;
    profileSelectorView->Populate(shown);
    // Populate leaves the first profile selected. If the current one stands third, the index goes
    // from 0 to 2, and the event makes the same profile current once more.
    profileSelectorView->SelectProfile(m_ProfileManager->Current()->Id());
}

void ProfileSelectorController::OnProfileSelected(const std::string& id) {
    // If the manager has no profile for the id, the current one stays.
    if (const ProfilePtr profile = m_ProfileManager->Get(id)) m_ProfileManager->SetCurrent(profile);
}

void ProfileSelectorController::Inject(Container& container) {
    m_LoginAccess = &container.Resolve<backend::ILoginAccessController>();
    m_ProfileManager = &container.Resolve<profiles::ISyncProfileManager>();
    container.Fill(m_ProfileAvatarBundle, m_LocaleManager);
}

void ProfileSelectorController::Start() {
    m_LoginAccess->OnCurrentUserChanged.Add(*this, [this](const backend::UserInfoPtr&) { RefreshPopulation(); });
    profileSelectorView->onProfileSelected.Add(*this, [this](const std::string& id) { OnProfileSelected(id); });
    RefreshPopulation();
}

}  // namespace accounts
