#pragma once

#include <string>

#include "gui/widgets/CVButton.h"

namespace leveltools {

// A tick or a cross with a label to its right: the switch of all editor panels. A press flips it.
// Its owner updates and draws it, or hands it to the button manager. It is visible and activated from the start.
class BtToggle : public gui::CVButton {
public:
    BtToggle(std::string label, bool isOn);

    // Flips it, unless it is deactivated. Whoever listens to InputDown is told after that.
    void Clicked();
    void SetToggle(bool isOn);
    // A step of the reading font, as the font manager counts them. A label that is too long gets a smaller one.
    void setFontSize(int size) { m_FontSize = size; }

    void Draw() override;

    bool m_Toggle = false;
    std::string m_Info;

private:
    // Numbers the names, since the button manager refuses a second button of the same name.
    static inline int m_NbrBtToggle = 0;

    int m_FontSize = 1;
};

}  // namespace leveltools
