#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "leveltools/panels/PanelButton.h"

namespace play {
class LevelController;
}

namespace leveltools {

class BtToggle;

// The panel with the level's switches: guidance, look, effects, history panel and the style of its cards.
// Each works at once, on the level and on the board. "Show =" is for the designer's eye, and no level keeps it.
class BtParams final : public PanelButton {
public:
    explicit BtParams(play::LevelController& level);

private:
    void InitParam();
    engine::Vector2 NextPlace() const;
    BtToggle& AddToggle(std::string_view label, bool isOn);
    // `take` is told the place of each new value.
    void AddChoice(std::string_view label, std::span<const std::string_view> values, int value,
                   std::function<void(int)> take);
    void UpdatePanel() override;
    void DrawPanel() override;

    play::LevelController& m_Level;
    std::vector<std::unique_ptr<gui::CVButton>> m_LBtParam;
};

}  // namespace leveltools
