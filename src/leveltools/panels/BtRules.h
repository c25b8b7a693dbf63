#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "leveltools/panels/BtToggle.h"
#include "leveltools/panels/PanelButton.h"

namespace play {
class LevelController;
}
namespace rules {
class RlRuleBase;
}

namespace leveltools {

// The switch of one move.
class BtToggleRules final : public BtToggle {
public:
    explicit BtToggleRules(rules::RlRuleBase& rule);

    rules::RlRuleBase& m_RuleToggled;
};

// The panel on which a designer chooses the moves that the level allows. Left open or never opened, it changes nothing:
// the level gets its list when the panel closes.
class BtRules final : public PanelButton {
public:
    explicit BtRules(play::LevelController& level);

    bool ContainsRule(std::string_view name) const;

private:
    void Init();
    void BTAllRulesClicked();
    void OnClosed() override;
    void UpdatePanel() override;
    void DrawPanel() override;

    play::LevelController& m_Level;
    std::vector<std::unique_ptr<BtToggleRules>> m_LBtToggleRules;
    BtToggle m_BtAllRules{"AllRules", false};
};

}  // namespace leveltools
