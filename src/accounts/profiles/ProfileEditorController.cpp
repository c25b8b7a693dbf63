/*
 * Listens to an editor while it is visible and writes the validated name and avatar into the
 * stored profile. The change is applied on the device at once, then the editor is hidden while
 * SaveOnline goes on without being awaited.
 */
#include "accounts/profiles/ProfileEditorController.h"

#include "accounts/profiles/ProfileExtensions.h"
#include "engine/container/Container.h"
#include "engine/core/Log.h"
#include "engine/graphics/Texture.h"

namespace accounts {

using namespace engine;
using profiles::IProfile;
using profiles::ProfilePtr;

namespace {

// It outlives the screen, so that what a child has just chosen is not lost with it.
Task<> SaveOnline(profiles::ISyncProfileManager* profileManager, ProfilePtr profile,
                  profiles::ISyncProfileManager::Change change) {
    try {
        co_await profileManager->SynchronizedChange(profile, change, {});
    } catch (const Error& error) {
        Log::Info(fmt::format("An edited profile is not online yet: {}", error.what()));
        // The next synchronisation sends it.
        change(*profile);
        profile->InternalUpdate();
        // The profile may have been removed during the wait, so only one that the manager still
        // holds is reported to it.
        if (profileManager->Contains(*profile)) profileManager->Update(profile);
    }
}

}  // namespace

void ProfileEditorController::OnVisibleChange() {
    if (!view->Visible()) return m_Listening.Cancel();
    m_Listening = view->onValidate.Subscribe(
        WhileAlive([this](const IProfileView& editor) { OnChangeValidation(ProfileViewData(editor.Profile())); }));
}

void ProfileEditorController::OnChangeValidation(const ProfileViewData& changed) {
    // The editor has only a copy, so the real profile is found by its id. If it is gone, nothing
    // is written and the editor stays open.
    const ProfilePtr profile = m_ProfileManager->Get(changed.id);
    if (!profile) return;
    // Holds its own values, because it runs again after the editor may have changed. Without a
    // picture in the copy, the stored avatar name is written back unchanged.
    const auto change = [name = changed.name,
                         avatar = changed.avatar ? changed.avatar->Name() : GetAvatar(*profile)](IProfile& target) {
        target.SetNickname(name);
        SetAvatar(target, avatar);
    };
    change(*profile);
    SaveOnline(m_ProfileManager, profile, change);
    view->SetVisible(false);
}

void ProfileEditorController::Inject(Container& container) {
    m_ProfileManager = &container.Resolve<profiles::ISyncProfileManager>();
}

void ProfileEditorController::Start() {
    view->OnVisibleChange().Add(*this, [this](framework::IView&) { OnVisibleChange(); });
    // Covers an editor that is already visible at this point.
    OnVisibleChange();
}

}  // namespace accounts
