#pragma once

#include <map>

#include "accounts/dialogs/IUserDialogManager.h"
#include "accounts/profiles/ProfileEditorView.h"
#include "accounts/profiles/ProfileImportController.h"
#include "accounts/profiles/ProfileManagementView.h"
#include "backend/login/ILoginAccessController.h"
#include "framework/analytics/IAnalytics.h"
#include "framework/scenes/TransitionerManager.h"

namespace accounts {

// Lists the profiles by class and name, and lets the user create, edit, delete and synchronise them, import students,
// and go back to the main menu. What fails leaves a profile as it was.
class ProfileManagementController final : public engine::Component {
public:
    struct Settings {
        // Whether there can be profiles without a student behind them. A logout takes them off the list for good.
        bool localProfilesEnabled = false;
        ENGINE_FIELDS(localProfilesEnabled)
    };

    void Inject(engine::Container& container) override;

    engine::Ref<ProfileManagementView> screen;
    engine::Ref<ProfileImportController> importController;
    engine::Ref<ProfileEditorView> creatorView;
    engine::Ref<ProfileEditorView> editorView;

private:
    using RowRef = engine::Ref<ProfileListItemView>;

    void Start() override;
    void Update() override;

    void RefreshList();
    void RefreshCapacity();
    // In the order of the list.
    std::vector<profiles::ProfilePtr> SortedProfiles() const;
    void OnProfileRefreshed(const profiles::ProfilePtr& profile);
    void OnProfileImport();
    void OnProfileAction(ProfileListItemView& row, const std::string& action);
    void RefreshSynchronizationStatus(const profiles::ProfilePtr& profile, const ProfileListItemView& row);

    void OnProfileCreationRequest();
    void OnProfileCreationValidate(const ProfileViewData& created);

    engine::Task<> Edit(RowRef row);
    engine::Task<ProfileViewData> AskForEdit(ProfileViewData data);
    engine::Task<> SaveEdit(profiles::ProfilePtr profile, ProfileViewData data);
    engine::Task<> Delete(RowRef row);
    engine::Task<> SynchronizeByHand(RowRef row);
    // The message is for the log.
    void RemoveFromList(const profiles::IProfile& profile, std::string_view message);

    engine::Task<bool> Ask(UserDialogRequest request);
    void OnEscape();
    engine::Task<> OnBackButtonClicked();

    const Settings* m_Settings = nullptr;
    engine::Ref<framework::SpinnerView> m_Spinner;
    backend::ILoginAccessController* m_LoginAccess = nullptr;
    IUserDialogManager* m_UserDialog = nullptr;
    const framework::LocaleManager* m_LocaleManager = nullptr;
    profiles::ISyncProfileManager* m_ProfileManager = nullptr;
    profiles::ISynchronizerManager<profiles::IProfile>* m_ProfileSynchronizerManager = nullptr;
    const ProfileAvatarBundle* m_ProfileAvatarBundle = nullptr;
    framework::IAnalytics* m_Analytics = nullptr;
    framework::ITransitionerManager* m_TransitionerManager = nullptr;

    // By the profile's id.
    std::map<std::string, engine::Subscription> m_Watches;
    // While the creator or the editor is open.
    engine::Subscriptions m_Creation;
    engine::Subscriptions m_Editing;
    bool m_IsLeaving = false;
};

}  // namespace accounts
