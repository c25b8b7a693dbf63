#pragma once

#include "engine/canvas/Node.h"

namespace hub {

// Lets a parent choose the picture of the current child. Its buttons are made once, when it starts.
// It changes nothing by itself: whoever listens does.
class AvatarSelectView : public engine::Component {
public:
    // A grid of round buttons. Give it another cell with AsGrid.
    engine::ui::Node Tree();

    // As a tap does, but without a mark on the picture.
    void SelectAvatar(const std::string& emoteId);

    // With the picture's id.
    engine::Event<const std::string&> onAvatarSelected;

private:
    void Start() override;
};

}  // namespace hub
