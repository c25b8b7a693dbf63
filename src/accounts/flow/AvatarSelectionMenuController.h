#pragma once

#include "accounts/base/ScreenController.h"
#include "accounts/flow/AvatarSelectionMenuView.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace accounts {

class IUserDialogManager;

// Gives the current profile a random picture to begin with, and ends when the student's choice is stored and online.
// When that fails, it says so and waits for another try.
class AvatarSelectionMenuController final : public ScreenController<AvatarSelectionMenuView> {
public:
    void Inject(engine::Container& container) override;
    engine::Task<> Play(engine::CancellationToken cancellationToken) override;
    void OnAvatarSelectionValidate(const IProfileView& view);

private:
    void Start() override;

    engine::Task<> Validate(ProfileViewData chosen);
    engine::Task<> Store(ProfileViewData chosen);
    ProfileAvatarBundle::Avatar AvatarOf(const ProfileViewData& chosen, profiles::IProfile& profile) const;

    profiles::ISyncProfileManager* m_ProfileManager = nullptr;
    const ProfileAvatarBundle* m_ProfileAvatarBundle = nullptr;
    IUserDialogManager* m_UserDialog = nullptr;
};

}  // namespace accounts
