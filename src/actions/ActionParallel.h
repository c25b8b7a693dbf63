#pragma once

#include <initializer_list>
#include <vector>

#include "actions/ActionBase.h"

namespace actions {

// Plays its members side by side and ends with the last of them.
// A member that has answered false, in stepping or in drawing, is neither stepped nor drawn again.
// Members are added before the group starts.
class ActionParallel : public ActionBase {
public:
    ActionParallel() = default;
    explicit ActionParallel(std::initializer_list<ActionPtr> members);

    int GetNbAction() const { return static_cast<int>(m_Members.size()); }

    // None is left out, which suits a member that is only sometimes there.
    void AddAction(ActionPtr member);

    void StartAction() override;
    bool DoAction() override;
    bool OnGUI() override;

private:
    struct Member {
        ActionPtr action;
        bool finished = false;
    };

    bool Run(bool (ActionBase::*pass)());

    std::vector<Member> m_Members;
};

}  // namespace actions
