#pragma once

#include <string_view>
#include <vector>

#include "actions/Stopwatch.h"
#include "engine/graphics/ParticleSystem.h"
#include "play/win/ActionAnimWinSousLevel.h"

namespace play {

class LevelResult;

// An ending that shows the best solution: its terms fly out of the box, each to face the player's term that matches
// it, and sparks mark the player's right and wrong terms. OnGUI answers false after a last look, or at a touch.
// Compute the level's result before starting it. The play screen doesn't use it.
class ActionAnimWinSousLevel2 : public ActionAnimWinSousLevel {
public:
    ~ActionAnimWinSousLevel2() override;

    void StartAction() override;
    bool OnGUI() override;

private:
    enum class State { Goto, FirstWait, AttractFood, Wait };

    actions::ActionPtr CreateActionExpulseFood();
    actions::ActionPtr CreateExpulsion(int bestTerm);
    actions::ActionPtr CreateSparks(std::string_view emitter, float seconds, const equation::Card& card);
    engine::Vector2 GetEmptyPos() const;

    State m_State = State::Wait;
    actions::ActionPtr m_ActionGoto;
    actions::ActionPtr m_ActionAttractFood;
    actions::FixedStopwatch m_SinceLastFlight;
    const LevelResult* m_LevRes = nullptr;
    std::vector<engine::Rect> m_LRect;  // places already given to a term
    std::vector<engine::Ref<engine::ParticleSystem>> m_Emitters;
};

}  // namespace play
