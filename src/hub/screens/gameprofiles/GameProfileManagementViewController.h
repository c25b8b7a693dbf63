#pragma once

#include "engine/canvas/Node.h"
#include "engine/tasks/Task.h"
#include "hub/dialogs/UserDialogManager.h"
#include "hub/screens/gameprofiles/GameProfileCreatorView.h"
#include "hub/screens/gameprofiles/GameProfileListView.h"
#include "hub/screens/gameprofiles/TovariAccountManagementViewController.h"
#include "profiles/sync/ISyncProfileManager.h"

namespace hub {

// The sheet on which a family chooses who plays, or adds a child by name. An only child is launched at once.
// Left alone it waits for Refresh.
class GameProfileManagementViewController : public engine::Component {
public:
    using ProfileEvent = engine::Event<const profiles::ProfilePtr&>;

    static constexpr int profileViewCapacity = 6;

    engine::ui::Node Tree();

    // Brings the children in step and shows them. It never fails: without a network it shows those that are here.
    engine::Task<> Refresh(engine::CancellationToken cancellation);
    void Close();

    // The child is the current one by then.
    ProfileEvent OnProfileLaunched;
    engine::Event<> OnProfileCreated;

    // To be set before Refresh. It must outlive this screen.
    profiles::ISyncProfileManager* Manager = nullptr;
    // Left alone, the first that there is.
    engine::Ref<UserDialogManager> userDialog;
    bool refreshOnStart = false;
    // Without a network there is no way to a new child.
    bool offlineMode = false;
    bool autoSelectNewlyCreatedProfile = true;
    engine::Ref<TovariAccountManagementViewController> accountManagement;

private:
    void Start() override;

    void OnGameProfilesInitialized();
    void OnStateChanged(const profiles::ProfileManagerStatePtr& state);
    void OnGameProfileClicked(const ProfileViewData& data);
    void SetProfileCreatorActive(bool active);
    engine::Task<> CreateProfileAsync(ProfileViewData data);
    engine::Task<> TellFailure();
    // The first time in the middle, and later in the corner.
    void ShowBusy();
    void HideBusy();

    engine::Ref<GameProfileListView> gameProfileListView;
    engine::Ref<GameProfileCreatorView> gameProfileCreatorView;
    engine::Ref<engine::SceneObject> titleFirstUser;
    engine::Ref<engine::SceneObject> titleReturningUser;
    engine::Ref<framework::View> spinner;
    engine::Ref<framework::View> spinnerSmall;
    bool initialized = false;
    // Of the last refresh, and of the form while it is open.
    engine::Subscriptions m_Shown;
    engine::Subscriptions m_Form;
};

}  // namespace hub
