#pragma once

#include <memory>

#include "engine/core/Geometry.h"
#include "equation/cards/CardFwd.h"
#include "equation/catalogue/CardType.h"

namespace equation {

class SumBracket;

// The few things that cards need to know of the board they lie on. The board derives from it and installs itself.
// As it stands here it is the answer for cards that lie on no board: nothing moves, no bracket is drawn.
class CardHost {
public:
    virtual ~CardHost() = default;

    static CardHost& Current();

    // None puts the plain host back. The caller keeps `host` alive meanwhile.
    static void Install(CardHost* host);

    // Whether the card is flying over the board, in an animation or a drag.
    virtual bool IsFloating(const Card&) const { return false; }

    // Whether a zoom animation is running on the card.
    virtual bool IsZooming(const Card&) const { return false; }

    // Whether the equation is laid out in one line, as on paper, or on two half boards.
    virtual bool IsInLine() const { return true; }

    virtual bool ShowsEqualSign() const { return true; }
    virtual engine::Vector2 EqualSignPos() const { return {}; }

    // The style of the cards that are made during play.
    virtual CardType PreferredCardType() const { return CardType::Pokemon; }

    // A new bracket for a sum, or none when brackets aren't drawn.
    virtual std::shared_ptr<SumBracket> MakeBracket(CardGroupAdd&) { return nullptr; }

    virtual void SpiralInto(Card& /*card*/, Card& /*pivot*/, float /*seconds*/) {}
};

}  // namespace equation
