#pragma once

#include "equation/cards/Card.h"

// Tells values apart without any algebra: every picture and letter is given a fixed, unremarkable number.
// Expressions that agree under two such sets of numbers are taken to be equal, however they are written.
namespace equation::SampleValue {

// False when the card divides by something that is always 0, or its value is out of range.
// Given an expression for x, it answers for that x.
bool IsFinite(const Card* card, const Card* x = nullptr);

// Whether it comes to 0 whatever its letters stand for, as a - a does.
bool IsZero(const Card* card);

// DifferentValue as well when either is not finite.
Card::ComparedAbsoluteValue Compare(const Card* first, const Card* second, const Card* x = nullptr);

}  // namespace equation::SampleValue
