#pragma once

#include "accounts/profiles/ProfileEditorView.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace accounts {

// Writes what an editor has validated into its profile and hides the editor. Saving it online goes on by itself, and
// tells nobody when it fails: the profile keeps the new name and picture on this device. For an editor that stands
// alone; ours belongs to the `ProfileManagementController`.
class ProfileEditorController final : public engine::Component {
public:
    void Inject(engine::Container& container) override;

    engine::Ref<ProfileEditorView> view;

private:
    void Start() override;
    void OnVisibleChange();
    void OnChangeValidation(const ProfileViewData& changed);

    profiles::ISyncProfileManager* m_ProfileManager = nullptr;
    // While the editor is visible.
    engine::Subscription m_Listening;
};

}  // namespace accounts
