#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"
#include "rules/RlRuleBase.h"

namespace rules {

using RuleList = std::vector<RlRuleBase*>;

// A mode of play: which moves each kind of gesture can make, and which wins when several accept.
// It owns its rules; one that stands in several of its lists is one object. Left alone it hides the deck.
class RlToolBase {
public:
    // Names of moves, in the order in which they are asked.
    struct RuleNames {
        std::span<const std::string_view> clic = {};
        std::span<const std::string_view> longClic = {};
        std::span<const std::string_view> doubleClic = {};
        std::span<const std::string_view> drag = {};
    };

    // The button's two pictures are `picture` followed by "On" and "Off".
    RlToolBase(std::string_view name, std::string_view picture, const RuleNames& names);
    virtual ~RlToolBase() = default;

    const std::string& Name() const { return m_Name; }
    // The four lists joined; a rule that is listed twice comes twice.
    RuleList GetAllRules() const;
    // By its exact name, or none.
    RlRuleBase* FindRule(std::string_view name) const;
    // Listed names that no move of the program bears.
    const std::vector<std::string_view>& UnknownNames() const { return m_UnknownNames; }
    bool IsTurnInDeckActive() const;
    bool PinsDragToItsCard() const;

    void DisableAll() { SwitchAll(false); }
    void EnableAll() { SwitchAll(true); }
    void ComputeAvailability();
    void RenewRules();

    // The tool has become the current one.
    virtual void Start();
    void UpdateWaiting();
    virtual void GUIDrawButton(const engine::Rect& where, bool isCurrent);
    void GUIDraw();

    // One of its moves is allowed; only then the tool gets a button.
    bool m_IsAvalaible = true;
    engine::Rect m_Where;

    RuleList m_LRuleClic;
    RuleList m_LRuleLongClic;
    RuleList m_LRuleDoubleClic;
    RuleList m_LRuleDrag;

private:
    RuleList MakeList(std::span<const std::string_view> names);
    void SwitchAll(bool isOn);

    std::string m_Name;
    std::string m_Picture;  // loaded when drawn, since a tool without a button has none
    std::vector<std::unique_ptr<RlRuleBase>> m_Rules;
    std::vector<std::string_view> m_UnknownNames;
};

}  // namespace rules
