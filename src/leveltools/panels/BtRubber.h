#pragma once

#include "gui/widgets/CVButton.h"

namespace leveltools {

// Switches the rubber on and off: while it is on, a tap on a card of the board destroys that card.
// It starts off, and takes the rubber along when it goes.
class BtRubber final : public gui::CVButton {
public:
    // The centre in fractions of the screen, and the folder of images that the rubber's pictures are in.
    BtRubber(engine::Vector2 place, std::string folder);
    ~BtRubber() override;

    static bool IsActive();
    void Clicked();

private:
    void Activate(bool isActive);

    std::string m_Folder;
};

}  // namespace leveltools
