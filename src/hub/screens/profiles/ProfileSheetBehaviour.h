#pragma once

#include <string_view>

#include "engine/canvas/Node.h"
#include "engine/tasks/Task.h"
#include "hub/screens/profiles/ProfileNameScroller.h"
#include "profiles/model/ProfileManagerState.h"

namespace hub {

// The children of the family over the whole screen: a tap chooses who plays, and the pen another picture for that one.
// It follows the list of children. To open it, switch its object on and set its Animator's "isVisible";
// it closes by itself, and is then switched off.
class ProfileSheetBehaviour : public engine::Component {
public:
    static constexpr std::string_view Emote = "emote";
    static constexpr std::string_view IsVisible = "isVisible";

    // The number of the figure that stands for a picture. 0, the astronaut, also stands for all that have none.
    static int GetIndexFromEmote(std::string_view emoteId);

    engine::ui::Node Tree();

    void OpenProfileEdit();
    // The choice of a picture first, then the sheet.
    void Close();
    engine::Task<> SetProfileAvatar(std::string emoteId);

private:
    void Start() override;
    void OnNext(const profiles::ProfileManagerStatePtr& state);
    void ShowAvatars();
    void SwitchOffWhenClosed();
    engine::Task<> SetAvatarToDefault();
    profiles::ProfilePtr SelectedChild() const;

    engine::Ref<engine::SceneObject> profileList;
    engine::Ref<engine::SceneObject> profileButtons;
    engine::Ref<engine::SceneObject> editProfilePanel;
    engine::Ref<engine::SceneObject> avatarPicker;
    engine::Ref<engine::Animator> avatarAnimator;
    engine::Ref<ProfileNameScroller> profileNameScroller;
    profiles::ProfilePtr currentlySelectedProfile;
};

}  // namespace hub
