#pragma once

#include <functional>
#include <optional>

#include "actions/ActionParallel.h"
#include "actions/ActionWait.h"
#include "board/animations/ActionCardBase.h"

namespace board {

// Turns the cards of one place of the equation into a created card, after a delay.
// The old cards then glide, as ghosts, to where the new card will show them in small.
class ActionCreateCardCpx : public ActionCardScript {
public:
    // Puts a created card into the equation in place of these cards, and answers it; none when that can't be done.
    using Fuse = std::function<equation::CardElementComplex*(const equation::CardList& cards)>;

    ActionCreateCardCpx(equation::CardList cards, Fuse fuse, float delay);

    void StartAction() override;
    void EndAction() override;

    // The background that the created card gets.
    int m_TexBgId = 0;

private:
    bool Step() override;
    void StartFlights();
    void AddFlight(equation::Card* card, const equation::Card* goal, float seconds);
    equation::Card* SelectCard(const equation::Card* part);

    equation::CardList m_LCardBase;
    equation::CardList m_Unselected;
    Fuse m_Fuse;
    actions::ActionWait m_WaitAction;
    equation::CardElementComplex* m_CardCplx = nullptr;
    std::optional<actions::ActionParallel> m_Flights;  // None during the delay.
};

// The way back needs no animation: the parts appear where the card was. It ends at its first step.
class ActionAntiCreateCardCpx : public ActionCardBase {
public:
    bool DoAction() override {
        EndAction();
        return false;
    }
};

}  // namespace board
