#include "actions/ActionParallel.h"

#include <algorithm>
#include <cstddef>
#include <utility>

namespace actions {

ActionParallel::ActionParallel(std::initializer_list<ActionPtr> members) {
    for (const ActionPtr& member : members) AddAction(member);
}

void ActionParallel::AddAction(ActionPtr member) {
    if (member) m_Members.push_back({std::move(member)});
}

// The walks go by index, so a member's handler that adds to the group does no harm.
void ActionParallel::StartAction() {
    for (std::size_t i = 0; i < m_Members.size(); ++i) m_Members[i].action->StartAction();
}

bool ActionParallel::DoAction() {
    return Run(&ActionBase::DoAction);
}

bool ActionParallel::OnGUI() {
    return Run(&ActionBase::OnGUI);
}

bool ActionParallel::Run(bool (ActionBase::*pass)()) {
    for (std::size_t i = 0; i < m_Members.size(); ++i) {
        if (m_Members[i].finished) continue;
        if (!((*m_Members[i].action).*pass)()) m_Members[i].finished = true;
    }
    return !std::ranges::all_of(m_Members, &Member::finished);
}

}  // namespace actions
