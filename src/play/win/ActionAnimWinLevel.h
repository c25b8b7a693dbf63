#pragma once

#include <optional>

#include "actions/Stopwatch.h"
#include "board/animations/ActionCardGoTo.h"

namespace play {

// The plainest ending: the card flies to the very middle of the screen, and rests there for a moment.
// Unlike the other endings it is stepped by DoAction. The play screen doesn't use it.
class ActionAnimWinLevel : public board::ActionCardBase {
public:
    void StartAction() override;
    bool DoAction() override;

private:
    enum class State { Goto, Explose };

    State m_State = State::Explose;
    actions::Stopwatch m_StartExplosion;
    std::optional<board::ActionCardGoTo> m_ActionGoto;
};

}  // namespace play
