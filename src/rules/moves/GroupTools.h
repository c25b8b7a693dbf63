#pragma once

#include "equation/cards/CardFwd.h"

namespace actions {
class ActionParallel;
}

// Steps on whole groups, for tools and for moves to come; no move of today takes them.
namespace rules {

class CardSelection;

// Adds to `turns` the animations that make a group its opposite: every term of a sum, the first factor of a product.
void TurnGroupAdd(const equation::CardGroupAdd& sum, actions::ActionParallel& turns);
void TurnGroupMult(const equation::CardGroupMult& product, actions::ActionParallel& turns);

// Carries the numbers of the box's side across, and adds them to those of the other side.
// Answers whether there were numbers there to add them to.
bool SimplifyEqt(equation::CardGroupAdd& boxSide, equation::CardGroupAdd& otherSide);

// Whether what is picked of a group could be fused: a sum only whole, and of a fraction a whole row only by itself.
bool CanValidateGP(const equation::CardGroup& group, const CardSelection& selection);

}  // namespace rules
