#pragma once

#include <set>

#include "accounts/profiles/ProfileAvatarBundle.h"
#include "accounts/profiles/ProfileImportView.h"
#include "engine/core/Event.h"
#include "framework/views/SpinnerView.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace framework {
class LocaleManager;
}

namespace accounts {

class IUserDialogManager;

// Turns the students of a teacher's classes into profiles on this device. It reads the classes anew whenever the app
// comes back, since the teacher may have been to the website. Switched off, it can't be opened.
class ProfileImportController final : public engine::Component {
public:
    // From the opening until the frame after the closing, so that the Escape that closes it does nothing else.
    bool Importing() const { return m_Importing; }

    // Does nothing while it is open.
    void OnProfileImportLaunchClicked();
    void RefreshGroups();

    void Inject(engine::Container& container) override;

    // After every import, successful or not.
    engine::Event<> onProfileImport;

    engine::Ref<engine::Button> importLaunchButton;
    engine::Ref<ProfileImportView> importView;

private:
    void Start() override;
    void Update() override;
    void OnEnable() override;
    void OnDisable() override;

    engine::Task<> GetGroups();
    std::vector<ProfileViewData> StudentsOf(const std::vector<backend::GroupInfo>& groups) const;
    void OnEscape();
    engine::Task<> Import(std::vector<ProfileViewData> students);
    engine::Task<> ImportOne(ProfileViewData student, engine::CancellationToken token);
    engine::Task<> SetDown(bool hide);
    void OnImportViewVisibleChange();
    void Report(const std::exception_ptr& failure);

    engine::Ref<framework::SpinnerView> m_SpinnerView;
    backend::IGroupService* m_GroupService = nullptr;
    IUserDialogManager* m_UserDialog = nullptr;
    profiles::ISyncProfileManager* m_ProfileManager = nullptr;
    const framework::LocaleManager* m_LocaleManager = nullptr;
    const ProfileAvatarBundle* m_ProfileAvatarBundle = nullptr;
    bool m_Refresh = false;
    // The ids of those who were chosen before a refresh.
    std::set<std::string> m_Chosen;
    bool m_Importing = false;
    // Of the class request or the import that is running.
    engine::CancellationSource m_Cancellation;
    engine::Subscriptions m_ViewListeners;
};

}  // namespace accounts
