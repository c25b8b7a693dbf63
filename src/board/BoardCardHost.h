#pragma once

#include "equation/cards/CardHost.h"

namespace board {

// Answers the cards' questions about the table from the current Board and the running level.
// It keeps nothing itself, and copes with either being absent: menus show equations without a level.
// Starting a board or a level installs it.
class BoardCardHost final : public equation::CardHost {
public:
    static void Install();

    bool IsFloating(const equation::Card& card) const override;
    bool IsZooming(const equation::Card& card) const override;
    bool IsInLine() const override;
    bool ShowsEqualSign() const override;
    engine::Vector2 EqualSignPos() const override;
    equation::CardType PreferredCardType() const override;
    std::shared_ptr<equation::SumBracket> MakeBracket(equation::CardGroupAdd& sum) override;
    void SpiralInto(equation::Card& card, equation::Card& pivot, float seconds) override;
};

}  // namespace board
