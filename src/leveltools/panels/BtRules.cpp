/*
 * Lists the moves of all the level's tools as switches, and turns the chosen set into the level's
 * own list. A switch changes its rule's m_IsActive at the press, while the prototype's list is
 * rewritten only in OnClosed. The "AllRules" switch works by clicking the others, so they take the
 * same path as under a finger. The switches refer to the rules directly, so the rules must outlive
 * the panel.
 */
#include "leveltools/panels/BtRules.h"

#include <algorithm>

#include "levels/LevelPrototype.h"
#include "play/LevelController.h"
#include "rules/RlRuleMgr.h"

namespace leveltools {

using namespace engine;

namespace {

constexpr Vector2 kButtonCentre{51, 708};
constexpr Rect kPanel{51, 136, 720, 562};
constexpr Vector2 kAllRules{40, 25};
constexpr Vector2 kFirstRule{30, 80};
constexpr Vector2 kStep{240, 40};
constexpr int kRulesPerColumn = 12;

// Fills columns from top to bottom. Index 13 is column 1, row 1, so it lies at x = 51 + 30 + 240 =
// 321 and y = 136 + 80 + 40 = 256.
Vector2 PlaceOf(std::size_t index) {
    const int place = static_cast<int>(index);
    const Vector2 cell{static_cast<float>(place / kRulesPerColumn), static_cast<float>(place % kRulesPerColumn)};
    return kPanel.Position() + kFirstRule + Scale(kStep, cell);
}

}  // namespace

BtToggleRules::BtToggleRules(rules::RlRuleBase& rule) : BtToggle(rule.m_Name, rule.m_IsActive), m_RuleToggled(rule) {
    setFontSize(2);
    InputDown.Add(*this, [this] { m_RuleToggled.m_IsActive = m_Toggle; });
}

BtRules::BtRules(play::LevelController& level)
    : PanelButton("BtRules", "btnRegle", kButtonCentre, "fondRegles", kPanel), m_Level(level) {
    m_BtAllRules.setFontSize(2);
    m_BtAllRules.m_BtPixelInset = kPanel.Position() + kAllRules;
    m_BtAllRules.InputDown.Add(*this, [this] { BTAllRulesClicked(); });
    Init();
}

// A move that several tools offer is listed once.
void BtRules::Init() {
    for (const rules::RlToolBase* tool : m_Level.ruleManager.m_ToolMgr.m_LTool) {
        for (rules::RlRuleBase* rule : tool->GetAllRules()) {
            if (ContainsRule(rule->m_Name)) continue;
            // Happens as the panel is built, whether or not it is ever opened.
            rule->m_IsAutomatic = false;
            auto& toggle = m_LBtToggleRules.emplace_back(std::make_unique<BtToggleRules>(*rule));
            // The toggle is already in the list, so its own index is the size less one.
            toggle->m_BtPixelInset = PlaceOf(m_LBtToggleRules.size() - 1);
        }
    }
}

bool BtRules::ContainsRule(std::string_view name) const {
    return std::ranges::any_of(m_LBtToggleRules, [&](const auto& toggle) { return toggle->m_Info == name; });
}

void BtRules::BTAllRulesClicked() {
    for (const auto& toggle : m_LBtToggleRules) {
        // A click flips, so only the switches that differ get one. SetToggle would change the
        // picture but not the rule, whose flag is written by the InputDown listener.
        if (toggle->m_Toggle != m_BtAllRules.m_Toggle) toggle->SimulClicked();
    }
}

void BtRules::OnClosed() {
    std::vector<levels::RuleInfo>& allowed = m_Level.levelPrototype->m_LRule;
    allowed.clear();
    // Rules that are switched off are written too, in the order of the panel.
    for (const auto& toggle : m_LBtToggleRules) allowed.push_back(toggle->m_RuleToggled.GetRlInfo());
}

void BtRules::UpdatePanel() {
    for (const auto& toggle : m_LBtToggleRules) toggle->Update();
    m_BtAllRules.Update();
}

void BtRules::DrawPanel() {
    for (const auto& toggle : m_LBtToggleRules) toggle->Draw();
    m_BtAllRules.Draw();
}

}  // namespace leveltools
