/*
 * Stands in for a card in its group, passes layout and drawing on to it, and gives it its place
 * back in Destroy.
 */
#include "equation/cards/CardCapsule.h"

namespace equation {

CardCapsule::CardCapsule(Card* card) : Card(kClass), m_Card(card) {
    // The swap must come before the card's parent changes, as it goes through the old group.
    if (card->parent) card->parent->ReplaceChild(card, this);
    card->parent = this;
    CopyGraphicInfo(card);
    // The card now lies relative to the capsule, so it starts at the capsule's origin, unzoomed.
    card->m_WL2.SetPosition({});
    card->m_ZL2 = {1, 1};
}

void CardCapsule::Destroy() {
    m_Card->m_WL2.SetPosition(m_WL2.Position());
    m_Card->m_ZL2 = m_ZL2;
    if (parent) parent->ReplaceChild(this, m_Card);
}

engine::Vector2 CardCapsule::ComputeLocal() {
    m_Card->ComputeLocal();
    return m_WL2.Size();
}

void CardCapsule::ComputeGlobal(engine::Vector2 zoom, engine::Vector2 origin) {
    Card::ComputeGlobal(zoom, origin);
    m_Card->ComputeGlobal(m_ZG2, GetGlobalPos());
}

void CardCapsule::DrawCard() {
    if (m_ShowCard) m_Card->DrawCard();
}

void CardCapsule::DrawShadow() {
    if (m_ShowCard) m_Card->DrawShadow();
}

void CardCapsule::DrawCardOnly() {
    if (m_ShowCard) m_Card->DrawCardOnly();
}

}  // namespace equation
