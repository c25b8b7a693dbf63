#pragma once

#include <vector>

#include "framework/views/View.h"
#include "hub/screens/gameprofiles/GameProfileButton.h"

namespace hub {

// The children of a family in a few fixed slots, and in the next free one the way to another child.
// Left alone it is empty.
class GameProfileListView : public framework::View {
public:
    engine::ui::Node Tree() override;

    const std::vector<ProfileViewData>& Profiles() const { return profiles; }
    bool CreationEnabled() const { return creationEnabled; }

    void SetProfiles(std::vector<ProfileViewData> newProfiles);
    // It shows from the next list on.
    void SetCreationEnabled(bool enabled) { creationEnabled = enabled; }

    GameProfileViewEventHandler OnGameProfileClicked;
    engine::Event<> OnGameProfileCreationRequest;

    // Left alone, the slots stay empty until there is a list.
    bool refreshOnStart = false;

private:
    void Start() override;
    void Redraw();
    void ShowProfile(engine::SceneObject& slot, const ProfileViewData& profile);

    std::vector<engine::Ref<engine::SceneObject>> slots;
    std::vector<ProfileViewData> profiles;
    bool creationEnabled = true;
};

}  // namespace hub
