#pragma once

#include "rules/RlRuleBase.h"

namespace rules {

// Lets the player swipe a factor 1 out from behind a card, to the left or to the right.
// In a product only the outer cards of a row take one, and only outwards; a 0 takes none.
class RlRuleAppears1 final : public RlRuleBase {
public:
    bool CanExecute(const Evt& evt, equation::Card* card) override;
    bool ExecuteDragEnd(const Evt& evt, equation::Card* card) override;
    // Makes the move on a card of a sum or a product. No tap leads here, but a tutorial may call it.
    void ExecuteClic(const Evt& evt, equation::Card* card) override;

    bool m_IsLeftDirSwipe = true;

private:
    equation::Card* m_Card = nullptr;
};

}  // namespace rules
