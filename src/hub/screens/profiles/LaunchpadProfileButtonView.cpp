/*
 * Subscribes to the profile manager's states in Start and shows the current child's avatar until
 * Dispose cancels that. OnNext treats each state on its own: it picks the profile to show,
 * corrects the manager's choice where needed, and takes the texture from the avatar store.
 */
#include "hub/screens/profiles/LaunchpadProfileButtonView.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "framework/kit/Kit.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/profiles/ProfileExtensions.h"
#include "hub/screens/profiles/AvatarStore.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

using namespace engine;
using namespace framework::kit;
using profiles::ProfileManagerStatePtr;
using profiles::ProfilePtr;

Node LaunchpadProfileButtonView::Tree() {
    return Stack("Profile", {Icon("Avatar", "Avatars/default")
                                 .At(kCenter, {0, 2})
                                 .Size(Percent(84), Percent(84))
                                 .Into(profileAvatar)})
        .Size(88, 88)
        .Or(Upright().Size(60, 60))
        .Clickable()
        .With<Face>(kRoundPaperFace);
}

void LaunchpadProfileButtonView::Start() {
    profileWatcher = TovariFamilyManager::Instance()->ProfileManager->States().Subscribe(
        WhileAlive([this](const ProfileManagerStatePtr& state) { OnNext(state); }),
        [](std::exception_ptr error) { Log::Exception(error, "the list of children"); }, {});
}

void LaunchpadProfileButtonView::OnNext(const ProfileManagerStatePtr& state) {
    // front() below needs at least one profile, so an empty list has to end here.
    if (state->profiles.empty()) return Object().SetActive(false);
    const TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    const auto current = std::ranges::find(state->profiles, state->current, &profiles::Profile::Id);
    const ProfilePtr profile = current != state->profiles.end() ? *current : state->profiles.front();
    // The current id may match no profile. With A and B in the list and C as the current id, A is
    // shown, made current in the manager, and only then synchronized.
    if (current == state->profiles.end()) {
        manager.ProfileManager->SetCurrent(profile);
        manager.ProfileManager->Synchronize({});
    }
    if (profileAvatar) profileAvatar->SetTexture(manager.AvatarContentBundle->GetSprite(GetEmoteId(*profile)));
}

}  // namespace hub
