#include "equation/cards/SpecialCards.h"

#include "equation/cards/CardHost.h"

namespace equation {
namespace {

// Unlike other leaves, the copy is shown and takes input even when its source is a hidden card of the deck.
template <class T>
T* FreshCopyOf(const T& source) {
    T* copy = MakeCard<T>();
    copy->m_StrValue = source.m_StrValue;
    copy->CopyGraphicInfo(&source);
    return copy;
}

}  // namespace

CardElementBubble::CardElementBubble() : CardElementString(kClass, CardType::Pokemon) {
    SetValue("Bubble");
}

CardElementBubble* CardElementBubble::Clone() const {
    return FreshCopyOf(*this);
}

CardCreateCard::CardCreateCard() : CardElementString(kClass, CardType::Pokemon) {
    SetValue("CreateCard");
}

CardCreateCard* CardCreateCard::Clone() const {
    return FreshCopyOf(*this);
}

CardHole::CardHole() : CardElementString(kClass, CardType::Transparent) {
    SetValue("Hole");
    m_ShowShadow = false;
}

CardHole* CardHole::Clone() const {
    return FreshCopyOf(*this);
}

void CardHole::SetCard(Card* card) {
    constexpr float kSpiralSeconds = 2;
    m_CardSimplified = card;
    CardHost::Current().SpiralInto(*card, *this, kSpiralSeconds);
}

void CardHole::DrawCard() {
    if (m_CardSimplified) m_CardSimplified->DrawCard();
    CardElementString::DrawCard();
}

}  // namespace equation
