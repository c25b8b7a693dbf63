#pragma once

#include "engine/canvas/Node.h"

namespace hub {

// A round picture to choose, with a ring that shows when it is the chosen one.
// Left alone it shows nobody, and isn't chosen.
class AvatarButtonView : public engine::Component {
public:
    using WithoutFrameHooks = AvatarButtonView;

    engine::ui::Node Tree();

    engine::Ref<engine::Button> button;
    engine::Ref<engine::Picture> avatarImage;
    engine::Ref<engine::Picture> buttonHighlight;
};

}  // namespace hub
