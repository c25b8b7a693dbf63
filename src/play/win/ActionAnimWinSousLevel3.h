#pragma once

#include "play/win/ActionAnimWinSousLevel.h"

namespace play {

class LevelResult;

// The feast at the end of a level: the box flies to the middle and opens, eats the cards of the answer that
// are right and refuses the others. It never ends by itself, but raises three flags for the win popup, once.
// Make a new one for every level, and compute the level's result before starting it.
class ActionAnimWinSousLevel3 : public ActionAnimWinSousLevel {
public:
    ActionAnimWinSousLevel3();

    void StartAction() override;
    bool OnGUI() override;
    void EndAction() override;

    bool m_CanDisplayOpenBoxHalo = false;
    // These two are raised in the same pass.
    bool m_CanShowMenuWin = false;
    bool m_CanShowSkelk = false;

    // For the play screen to set: the creature is about to grow, which deserves rays.
    bool m_DoSkelkTransform = false;

private:
    enum class State { Goto, FirstWait, Eat, End };

    bool IsPictureBox() const;
    bool IsLevelResNbCardsOk() const;

    actions::ActionPtr CreateActionAttractAndEatFood();
    actions::ActionPtr CreateMeal();
    actions::ActionPtr CreateRefusal(equation::Card* card) const;
    actions::ActionPtr CreateFinale();
    actions::ActionPtr CreateOpenBox(float seconds) const;
    actions::ActionPtr CreateYum() const;
    actions::ActionPtr CreateRays() const;

    State m_State = State::End;
    actions::ActionPtr m_ActionGoto;
    actions::ActionPtr m_ActionAttractFood;
    const LevelResult* m_LevRes = nullptr;

    const engine::Texture* m_TexHalo;
    const engine::Texture* m_TexCardOpen;
    const engine::Texture* m_TexYum;
    const engine::Texture* m_TexYuck;
};

}  // namespace play
