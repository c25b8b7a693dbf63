#pragma once

#include "engine/canvas/Node.h"
#include "engine/tasks/Task.h"
#include "hub/screens/profiles/ProfileLaunchpadButton.h"
#include "hub/screens/settings/ProfileDetailsEditView.h"
#include "profiles/model/ProfileManagerState.h"

namespace hub {

// What a parent can change about one child. It covers the settings, and follows the list of children.
class ProfileEditView : public engine::Component {
public:
    engine::ui::Node Tree();

    void SetProfile(profiles::ProfilePtr profile);
    // With the details, so that the next child doesn't find those of this one.
    void Close();

    void OnEditDetailsClicked();
    void DeleteProfileClicked() { DeleteProfile(); }
    void ResetGameProgressClicked() { ResetGameProgress(); }

private:
    engine::ui::Node Child();
    engine::ui::Node Progress();

    void Start() override;
    void OnNext(const profiles::ProfileManagerStatePtr& state);
    engine::Task<> DeleteProfile();
    engine::Task<> ResetGameProgress();

    engine::Ref<ProfileLaunchpadButton> profileButton;
    engine::Ref<engine::SceneObject> deleteProfileButton;
    engine::Ref<engine::Label> pageTitleText;
    engine::Ref<ProfileDetailsEditView> profileDetailsEditView;
    engine::Ref<engine::SceneObject> headerProgress;
    engine::Ref<engine::SceneObject> learningPathButtonObject;
    engine::Ref<engine::SceneObject> resetProgressButtonObject;
    profiles::ProfilePtr selectedProfile;
    engine::Subscription observationTask;
};

}  // namespace hub
