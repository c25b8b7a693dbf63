#pragma once

// Every class of card that an expression is made of, for code that handles them all.

#include "equation/cards/Card.h"
#include "equation/cards/CardCapsule.h"
#include "equation/cards/CardElementComplex.h"
#include "equation/cards/CardElementNumber.h"
#include "equation/cards/CardElementString.h"
#include "equation/cards/CardGroup.h"
#include "equation/cards/CardGroupAdd.h"
#include "equation/cards/CardGroupMult.h"
#include "equation/cards/SpecialCards.h"
