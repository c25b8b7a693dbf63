#pragma once

#include "equation/cards/Card.h"

namespace equation {

// Wraps a card for the length of an animation. It takes the card's place and size in its group,
// so that the group lays out the capsule while the animation moves and zooms the card inside it.
// Destroy puts the card back.
class CardCapsule : public Card {
public:
    static constexpr CardClass kClass = CardClass::Capsule;

    explicit CardCapsule(Card* card);

    void Destroy();

    engine::Vector2 ComputeLocal() override;
    void ComputeGlobal(engine::Vector2 zoom, engine::Vector2 origin) override;
    void DrawCard() override;
    void DrawShadow() override;
    void DrawCardOnly() override;

    Card* m_Card;
};

}  // namespace equation
