/*
 * Finds the animations running on a given card by walking the manager's list and testing each
 * entry's dynamic type and its m_Card.
 */
#include "board/animations/ActionCardBase.h"

#include <algorithm>

#include "actions/ActionManager.h"
#include "board/animations/ActionCardZoom.h"

namespace board {

std::vector<ActionCardBase*> GetLActionCBFromCard(const actions::ActionManager& manager, const equation::Card* card) {
    std::vector<ActionCardBase*> found;
    for (const actions::ActionPtr& action : manager.Actions()) {
        auto* cardAction = dynamic_cast<ActionCardBase*>(action.get());
        // The cast gives null for an action that animates no card, so it is tested first. The raw
        // pointers returned do not keep the actions alive.
        if (cardAction && cardAction->m_Card == card) found.push_back(cardAction);
    }
    return found;
}

bool IsZooming(const actions::ActionManager& manager, const equation::Card* card) {
    return std::ranges::any_of(manager.Actions(), [card](const actions::ActionPtr& action) {
        const auto* zoom = dynamic_cast<const ActionCardZoom*>(action.get());
        return zoom && zoom->m_Card == card;
    });
}

}  // namespace board
