#pragma once

#include <functional>

#include "engine/canvas/Node.h"
#include "profiles/model/Profile.h"

namespace hub {

// A tile with a child's picture and name: Embed<ProfileLaunchpadButton>("Profile"), in a grid or with a size.
// Left alone it shows nobody, and a tap makes its child the current one.
class ProfileLaunchpadButton : public engine::Component {
public:
    using Action = std::function<void()>;

    engine::ui::Node Tree();

    // None for nobody.
    void SetProfile(profiles::ProfilePtr newProfile, bool isSelected);
    // What a tap does instead.
    void setOnClickListener(Action action);
    void OnClick();

    // In units of UTF-16; a longer name ends in "…".
    int maxNameLength = 15;

private:
    void Start() override { ShowValues(); }
    void ShowValues();

    profiles::ProfilePtr profile;
    engine::Ref<engine::Label> text;
    engine::Ref<engine::SceneObject> selectedIndicator;
    engine::Ref<engine::Picture> avatarImage;
};

}  // namespace hub
