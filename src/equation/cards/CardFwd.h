/*
 * Declares the card classes by name and CardList as a vector of plain pointers, enough for headers
 * that just pass cards around.
 */
#pragma once

#include <vector>

namespace equation {

class Card;
class CardArena;
class CardCapsule;
class CardCreateCard;
class CardElementBubble;
class CardElementComplex;
class CardElementNumber;
class CardElementString;
class CardGroup;
class CardGroupAdd;
class CardGroupMult;
class CardHole;
class CardLine;
class CardPrototype;

using CardList = std::vector<Card*>;

}  // namespace equation
