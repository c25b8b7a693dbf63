/*
 * Flips switches and keeps a group down to one that is on. A tap goes through SetOn, which lets
 * Change join the group and set the states, and then raises the events of what Change answers. The
 * group holds references in joining order, and its active toggle is looked up among them, not
 * stored.
 */
#include "engine/canvas/Toggle.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"

namespace engine {

ToggleGroup* Toggle::Group() const {
    return m_Group ? m_Group.Get() : Object().GetComponentInParent<ToggleGroup>();
}

ControlState Toggle::State() const {
    ControlState state = Pressable::State();
    state.on = m_IsOn;
    return state;
}

void Toggle::SetOn(bool on) {
    for (const Ref<Toggle>& changed : Change(on)) {
        // A listener may destroy a toggle that is still waiting for its turn, which leaves its
        // reference empty.
        if (changed) changed->onValueChanged(changed->m_IsOn);
    }
}

void Toggle::SetOnWithoutNotify(bool on) {
    Change(on);
}

void Toggle::SetGroup(ToggleGroup* group) {
    if (m_Group.Get() == group) return;
    if (m_Group) std::erase(m_Group->m_Toggles, Ref(this));
    m_Group = group;
    if (!group) return;
    // The newcomer wins. It is not in the list yet, so the active one found here is another
    // toggle.
    if (m_IsOn && group->ActiveToggle()) group->ActiveToggle()->SetOn(false);
    std::erase(group->m_Toggles, Ref<Toggle>());
    group->m_Toggles.emplace_back(this);
}

void Toggle::OnActivated() {
    if (!m_IsOn || !Group() || Group()->allowSwitchOff) SetOn(!m_IsOn);
}

// Answers all that have changed. They are told afterwards, so that no listener sees two that are on.
std::vector<Ref<Toggle>> Toggle::Change(bool on) {
    if (m_IsOn == on) return {};
    // Joins late if no group was found at creation, as when the toggle has since been moved under
    // one.
    SetGroup(Group());
    std::vector<Ref<Toggle>> changed;
    if (Toggle* const other = on && m_Group ? m_Group->ActiveToggle() : nullptr) {
        other->m_IsOn = false;
        changed.emplace_back(other);
    }
    m_IsOn = on;
    changed.emplace_back(this);
    return changed;
}

std::vector<Toggle*> ToggleGroup::Toggles() const {
    std::vector<Toggle*> toggles;
    for (const Ref<Toggle>& toggle : m_Toggles) {
        if (toggle) toggles.push_back(toggle.Get());
    }
    return toggles;
}

Toggle* ToggleGroup::ActiveToggle() const {
    const auto found = std::ranges::find_if(m_Toggles, [](const auto& toggle) { return toggle && toggle->IsOn(); });
    return found == m_Toggles.end() ? nullptr : found->Get();
}

}  // namespace engine
