#pragma once

#include <optional>

#include "actions/ActionWait.h"
#include "board/animations/ActionCardBase.h"
#include "board/animations/ActionCardZoom.h"
#include "engine/core/Geometry.h"
#include "equation/cards/CardGroup.h"

namespace board {

// Carries a card of the board into a bubble; of a factor, the whole product.
// The equation changes at the start. A ghost lingers where the card was dropped, then flies to its place
// in the bubble, and only then does the card show there.
class ActionCardMoveToBubble : public ActionCardScript {
public:
    enum class Flight { Play, Skip };

    ActionCardMoveToBubble(equation::Card* card, equation::CardGroupAdd* bubble, engine::Vector2 dropCentre,
                           Flight flight, bool sign = equation::kAdded);

    void StartAction() override;
    void EndAction() override;

private:
    bool Step() override;

    equation::CardGroupAdd* m_GpAdd;
    engine::Vector2 m_Position;
    Flight m_Flight;
    bool m_IsPositiv;

    equation::Card* m_Ghost = nullptr;
    equation::Card* m_CardInBubble = nullptr;
    equation::CardList m_Hidden;
    actions::ActionWait m_Linger{0.3f};
    std::optional<ActionCardZoom> m_ActCdZoom;
};

}  // namespace board
