/*
 * Mounts one AvatarButtonView for each entry of the avatar store and marks the one whose id the
 * current child has. A tap goes through SelectAvatar, which tells the listeners the id and clears
 * the marks, and then the tapped button gets its mark.
 */
#include "hub/screens/profiles/AvatarSelectView.h"

#include "engine/core/Log.h"
#include "hub/core/TovariFamilyManager.h"
#include "hub/profiles/ProfileExtensions.h"
#include "hub/screens/profiles/AvatarButtonView.h"
#include "hub/screens/profiles/AvatarStore.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

using namespace engine;
using namespace engine::ui;

Node AvatarSelectView::Tree() {
    return Grid("Avatars", {.gap = 16, .cell = {92, 92}}).Or(Upright().AsGrid({.gap = 12, .cell = {68, 68}}));
}

void AvatarSelectView::Start() {
    const TovariFamilyManager& manager = *TovariFamilyManager::Instance();
    const profiles::ProfilePtr current = manager.ProfileManager->Current();
    const std::string chosen = current ? GetEmoteId(*current) : "";
    for (const AvatarContentBundle& avatar : manager.AvatarContentBundle->Avatars()) {
        AvatarButtonView& view = Node::Get<AvatarButtonView>(Mount(Embed<AvatarButtonView>(avatar.Key()), Object()));
        view.avatarImage->SetTexture(avatar.AvatarSprite());
        view.buttonHighlight->color = Color{0, 1, 0, 1};
        view.buttonHighlight->Object().SetActive(avatar.Key() == chosen);
        // SelectAvatar hides the highlight of every button, so it has to run before this one is
        // shown; the other way round no mark would stay. The id is copied into the listener, while
        // the view is only referred to.
        view.button->onClick.Add(*this, [this, &view, id = avatar.Key()] {
            SelectAvatar(id);
            view.buttonHighlight->Object().SetActive(true);
        });
    }
}

void AvatarSelectView::SelectAvatar(const std::string& emoteId) {
    onAvatarSelected(emoteId);
    Log::Info(emoteId);
    for (AvatarButtonView* view : Object().GetComponentsInChildren<AvatarButtonView>()) {
        view->buttonHighlight->Object().SetActive(false);
    }
}

}  // namespace hub
