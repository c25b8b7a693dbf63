#pragma once

#include <vector>

#include "actions/ActionBase.h"
#include "actions/ActionDelegate.h"
#include "equation/cards/CardFwd.h"

namespace actions {
class ActionManager;
}

namespace board {

// An action that animates one card. It does not own the card, and must not be stepped once the card's level is over.
// Card actions write the card's local place and zoom; the board derives the global ones when it draws.
// Places are top left corners, in reference units.
class ActionCardBase : public actions::ActionBase {
public:
    explicit ActionCardBase(equation::Card* card = nullptr) : m_Card(card) {}

    virtual void SetCard(equation::Card* card) { m_Card = card; }

    equation::Card* m_Card;
};

// A card action that closes in the step after its last.
using ActionCardScript = actions::EndsOneStepLater<ActionCardBase>;

// An ActionDelegate that counts as running on a card.
using ActionCardDelegate = actions::Delegating<ActionCardBase>;

// The card's running actions. Only the manager's own list is searched, not the series and groups in it.
std::vector<ActionCardBase*> GetLActionCBFromCard(const actions::ActionManager& manager, const equation::Card* card);

// Whether one of those is an ActionCardZoom.
bool IsZooming(const actions::ActionManager& manager, const equation::Card* card);

}  // namespace board
