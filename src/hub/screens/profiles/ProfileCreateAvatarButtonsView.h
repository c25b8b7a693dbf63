#pragma once

#include <vector>

#include "hub/screens/profiles/AvatarButtonView.h"

namespace hub {

// A grid of all pictures that a child can have, which is as large as there is room. A tap marks the picture and tells.
class ProfileCreateAvatarButtonsView : public engine::Component {
public:
    engine::ui::Node Tree();

    // With the picture's id.
    engine::Event<const std::string&> onAvatarSelected;

    // Shares of the width, and of a picture.
    float preferredCellRatio = 0.33f;
    float preferredSpacingRatio = 0.125f;
    // For the present shape of the screen.
    int maxCellSize = 120;
    int minCellSpacing = 8;
    int maxCellSpacing = 16;

private:
    void Start() override;
    engine::Task<> SizeCells();
    void Choose(const AvatarButtonView& chosen, const std::string& id);

    std::vector<engine::Ref<AvatarButtonView>> avatarButtonViews;
};

}  // namespace hub
