#pragma once

#include "gui/widgets/CVButton.h"

namespace leveltools {

// Switches the rubber on and off: while it is on, a tap on a card of the board destroys that card.
// It starts off, and takes the rubber along when it goes.
class BtRubber final : public gui::CVButton {
public:
    BtRubber();
    ~BtRubber() override;

    void Clicked();
};

}  // namespace leveltools
