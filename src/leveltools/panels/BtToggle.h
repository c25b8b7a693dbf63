#pragma once

#include <string>

#include "gui/widgets/CVButton.h"

namespace leveltools {

// A tick or a cross with a label to its right: the switch of all editor panels. A press flips it.
// Its owner either updates and draws it, or hands it to the button manager. It is on the screen from the start.
class BtToggle : public gui::CVButton {
public:
    BtToggle(std::string label, bool isOn);

    // Flips it, unless it is deactivated. Owners that want to know listen to InputDown, which comes after that.
    void Clicked();
    void SetToggle(bool isOn);
    // A step of the reading font, as the font manager counts them.
    void setFontSize(int size) { m_FontSize = size; }

    void Draw() override;

    bool m_Toggle = false;
    std::string m_Info;

private:
    int m_FontSize = 1;
};

}  // namespace leveltools
