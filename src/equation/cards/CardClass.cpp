/*
 * Maps each card class to the name of its C++ type through a switch without a default, where Card
 * itself breaks out to the return at the end.
 */
#include "equation/cards/CardClass.h"

namespace equation {

std::string_view NameOf(CardClass cardClass) {
    switch (cardClass) {
    case CardClass::Card: break;
    case CardClass::Capsule: return "CardCapsule";
    case CardClass::Line: return "CardLine";
    case CardClass::String: return "CardElementString";
    case CardClass::Number: return "CardElementNumber";
    case CardClass::Bubble: return "CardElementBubble";
    case CardClass::CreateCard: return "CardCreateCard";
    case CardClass::Hole: return "CardHole";
    case CardClass::Complex: return "CardElementComplex";
    case CardClass::Group: return "CardGroup";
    case CardClass::Add: return "CardGroupAdd";
    case CardClass::Mult: return "CardGroupMult";
    case CardClass::Deck: return "CardGroupDeck";
    }
    // Also reached by a value outside the enumerators, so there is a name for any input.
    return "Card";
}

}  // namespace equation
