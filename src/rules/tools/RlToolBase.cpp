/*
 * Builds a tool's rules from lists of names and passes calls on to them. m_Rules owns each rule
 * once, in the order in which it was first named, while the gesture lists hold plain pointers to
 * the same objects. Availability is derived from the rules' state and has to be computed again
 * when that changes.
 */
#include "rules/tools/RlToolBase.h"

#include <algorithm>

#include "board/RunningLevel.h"
#include "engine/imgui/GUI.h"
#include "gui/screen/GUIUtility.h"
#include "rules/RuleRegistry.h"

namespace rules {

using namespace engine;

RlToolBase::RlToolBase(std::string_view name, std::string_view picture, const RuleNames& names)
    : m_Name(name), m_Picture(picture) {
    m_LRuleClic = MakeList(names.clic);
    m_LRuleLongClic = MakeList(names.longClic);
    m_LRuleDoubleClic = MakeList(names.doubleClic);
    m_LRuleDrag = MakeList(names.drag);
}

RuleList RlToolBase::MakeList(std::span<const std::string_view> names) {
    RuleList list;
    for (const std::string_view name : names) {
        // A name met before, in this list or an earlier one, reuses its object, so state set
        // through one gesture is seen by the others.
        if (RlRuleBase* listedBefore = FindRule(name)) {
            list.push_back(listedBefore);
        } else if (auto rule = RuleRegistry::Make(name)) {
            // The pointer stays good when m_Rules grows, since only the unique_ptr moves, not the
            // rule.
            list.push_back(m_Rules.emplace_back(std::move(rule)).get());
        } else {
            // Only a view is kept, so the listed names must outlive the tool.
            m_UnknownNames.push_back(name);
        }
    }
    return list;
}

RuleList RlToolBase::GetAllRules() const {
    RuleList all;
    for (const RuleList* list : {&m_LRuleClic, &m_LRuleLongClic, &m_LRuleDoubleClic, &m_LRuleDrag}) {
        all.insert(all.end(), list->begin(), list->end());
    }
    return all;
}

RlRuleBase* RlToolBase::FindRule(std::string_view name) const {
    const auto found = std::ranges::find(m_Rules, name, &RlRuleBase::m_Name);
    return found == m_Rules.end() ? nullptr : found->get();
}

bool RlToolBase::IsTurnInDeckActive() const {
    const RlRuleBase* rule = FindRule(RuleName::kTurnInDeck);
    return rule && rule->IsActive();
}

bool RlToolBase::PinsDragToItsCard() const {
    return std::ranges::any_of(m_LRuleDrag, &RlRuleBase::PinsDragToItsCard);
}

void RlToolBase::SwitchAll(bool isOn) {
    m_IsAvalaible = isOn;
    for (const auto& rule : m_Rules) rule->m_IsActive = isOn;
}

void RlToolBase::ComputeAvailability() {
    m_IsAvalaible = RlRuleBase::m_ForceActivation || std::ranges::any_of(m_Rules, &RlRuleBase::IsActive);
}

void RlToolBase::RenewRules() {
    // Renewed in place: the gesture lists still point to these objects.
    for (const auto& rule : m_Rules) RuleRegistry::Renew(*rule);
}

void RlToolBase::Start() {
    // Comes before the rules start, so a rule's Start has the last word on the deck.
    board::RunningLevel::instance->m_DeckIsVisible = false;
    for (const auto& rule : m_Rules) rule->Start();
}

void RlToolBase::UpdateWaiting() {
    for (const auto& rule : m_Rules) rule->UpdateDeckCardWantsToGo();
}

void RlToolBase::GUIDrawButton(const Rect& where, bool isCurrent) {
    GUI::DrawTexture(gui::GUIUtility::AdaptToScreenRect(where), Texture::Load(m_Picture + (isCurrent ? "On" : "Off")));
}

void RlToolBase::GUIDraw() {
    for (const auto& rule : m_Rules) rule->GUIDraw();
}

}  // namespace rules
