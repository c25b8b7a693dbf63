#pragma once

#include "accounts/profiles/ProfileListView.h"

namespace accounts {

// The screen on which a teacher or a parent looks after the profiles of this device. It only shows and reports.
class ProfileManagementView : public framework::View {
public:
    engine::ui::Node Tree() override;

    engine::Event<> onBack;
    engine::Event<> onCreateProfile;

    engine::Ref<ProfileListView> profileList;
    engine::Ref<engine::Button> createProfileButton;
    engine::Ref<engine::Button> importLaunchButton;
};

}  // namespace accounts
