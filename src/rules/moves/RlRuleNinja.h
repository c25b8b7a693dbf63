#pragma once

#include "rules/RlRuleBase.h"

// Moves that slash cards away. No tool lists them, so no level can allow them.
namespace rules {

// Removes whichever card the player cuts through with a diagonal swipe.
// It takes no care of the equation's value; a side that it empties gets a 0.
class RlRuleNinja : public RlRuleBase {
public:
    bool CanExecute(const Evt& evt, equation::Card* card) override;
    bool ExecuteDragEnd(const Evt& evt, equation::Card* card) override;
    void ExecuteClic(const Evt& evt, equation::Card* card) override;

protected:
    equation::Card* m_Card = nullptr;
};

// Slashes a term away together with its opposite on the same side, or with its twin on the other side.
// Unless it is made automatic, the first term is only marked, and the player must slash the second too.
class RlRuleNinja2Sides final : public RlRuleNinja {
public:
    RlRuleNinja2Sides() { m_IsAutomatic = false; }

    bool CanExecute(const Evt& evt, equation::Card* card) override;
    void ExecuteClic(const Evt& evt, equation::Card* card) override;
    bool ExecuteNonAutoDragEnd(const Evt& evt, equation::Card* card) override;
    void GUIDrawGauffre() override;
    void Abort() override;
    void ResetSharedState() override { m_IsFirstCardSwiped = false; }

    // The first term is marked and waits for its partner.
    static inline bool m_IsFirstCardSwiped = false;

private:
    void ExecuteRule();

    equation::Card* m_OtherCard = nullptr;
};

}  // namespace rules
