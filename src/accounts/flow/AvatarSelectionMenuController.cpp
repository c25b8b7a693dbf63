/*
 * Lets the user choose a picture for the current profile. Play gives the profile a random one and
 * shows it; when the editor reports a choice, Validate has Store write it to the profile, and
 * completes the screen only if that succeeds. The editor's waiting flag spans all of this and
 * keeps a second choice from starting meanwhile.
 */
#include "accounts/flow/AvatarSelectionMenuController.h"

#include <fmt/core.h>

#include "accounts/login/LoginAccessControllerExtensions.h"
#include "accounts/profiles/ProfileExtensions.h"
#include "engine/container/Container.h"
#include "engine/core/Log.h"
#include "engine/graphics/Texture.h"
#include "engine/tasks/Combine.h"

namespace accounts {

using namespace engine;
using profiles::IProfile;
using profiles::ProfilePtr;

void AvatarSelectionMenuController::Inject(Container& container) {
    ScreenController::Inject(container);
    container.Fill(m_ProfileManager, m_ProfileAvatarBundle, m_UserDialog);
}

Task<> AvatarSelectionMenuController::Play(CancellationToken cancellationToken) {
    const ProfilePtr profile = m_ProfileManager->Current();
    if (!profile) throw InvalidOperationError("There is no profile that could have a picture");
    // Set on the profile itself before anything is shown, so that screen and editor start from the
    // same picture, and AvatarOf has one to fall back on. The bundle must not be empty, as the
    // result is used unchecked.
    SetAvatar(*profile, m_ProfileAvatarBundle->GetRandomAvatar()->Name());
    const ProfileViewData shown = ToViewData(*profile, *m_ProfileAvatarBundle, false);
    Screen()->SetProfile(shown);
    Screen()->ProfileEditorView().SetProfile(shown);
    co_await ScreenController::Play(std::move(cancellationToken));
}

void AvatarSelectionMenuController::OnAvatarSelectionValidate(const IProfileView& view) {
    // A second press while the first is being stored is dropped, not queued.
    if (!Screen()->ProfileEditorView().Waiting()) Validate(view.Profile());
}

void AvatarSelectionMenuController::Start() {
    Screen()->ProfileEditorView().onValidate.Add(*this,
                                                 [this](const IProfileView& view) { OnAvatarSelectionValidate(view); });
}

Task<> AvatarSelectionMenuController::Validate(ProfileViewData chosen) {
    accounts::ProfileEditorView& editor = Screen()->ProfileEditorView();
    editor.SetWaiting(true);
    // The failure arrives as a value instead of an exception, so both outcomes reach the line that
    // ends the waiting.
    if (const auto failure = co_await FailureOf(Store(std::move(chosen)))) {
        Log::Exception(failure, "storing a student's picture");
        // Awaited, so the editor stays locked until the message is gone; after that the user can
        // choose again.
        co_await DisplayLoginAccessErrorMessage(*m_UserDialog, {}, failure, Retry::No, Token());
    } else {
        Complete();
    }
    editor.SetWaiting(false);
}

Task<> AvatarSelectionMenuController::Store(ProfileViewData chosen) {
    const ProfilePtr listed = m_ProfileManager->Get(chosen.id);
    // The id in the view data may not be in the manager's list; then the current profile takes the
    // picture.
    const ProfilePtr profile = listed ? listed : m_ProfileManager->Current();
    const std::string avatar = AvatarOf(chosen, *profile)->Name();
    // The change holds its own copy of the name, and so doesn't depend on the view data while it
    // is under way.
    const ProfilePtr stored = co_await m_ProfileManager->SynchronizedChange(
        profile, [avatar](IProfile& changed) { SetAvatar(changed, avatar); }, {});
    // The returned profile is what counts: if its picture is one the bundle knows, nothing is left
    // to do. Otherwise the name is set again on that profile, which is then made the current one
    // and handed to the manager as an update.
    if (m_ProfileAvatarBundle->GetAvatar(GetAvatar(*stored))) co_return;
    Log::Error(fmt::format("====> Avatar selected, profile {}, avatar should not be null", stored->ToString()));
    SetAvatar(*stored, avatar);
    m_ProfileManager->SetCurrent(stored);
    m_ProfileManager->Update(stored);
}

ProfileAvatarBundle::Avatar AvatarSelectionMenuController::AvatarOf(const ProfileViewData& chosen,
                                                                    IProfile& profile) const {
    // The choice comes first, then the picture the profile has, then a random one, so the caller
    // can ask for a name without a check as long as the bundle has pictures.
    if (chosen.avatar) return chosen.avatar;
    const ProfileAvatarBundle::Avatar own = m_ProfileAvatarBundle->GetAvatar(GetAvatar(profile));
    if (own) return own;
    Log::Warning("No picture was chosen for " + profile.ToString());
    return m_ProfileAvatarBundle->GetRandomAvatar();
}

}  // namespace accounts
