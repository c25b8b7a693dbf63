#pragma once

#include <string>

#include "engine/canvas/Node.h"

namespace hub {

// What a button shows of a child. One that doesn't exist yet has no id.
struct ProfileViewData {
    std::string id;
    std::string nickname;
    const engine::Texture* avatar = nullptr;  // none leaves the one that shows
};

using GameProfileViewEventHandler = engine::Event<const ProfileViewData&>;

// A wide tile with a child's name, which starts the game for that child.
class GameProfileButton : public engine::Component {
public:
    using WithoutFrameHooks = GameProfileButton;

    engine::ui::Node Tree();

    const ProfileViewData& Profile() const { return profile; }
    void SetProfile(ProfileViewData data);

    GameProfileViewEventHandler OnClicked;

private:
    ProfileViewData profile;
    engine::Ref<engine::Label> text;
    engine::Ref<engine::Picture> picture;
};

}  // namespace hub
