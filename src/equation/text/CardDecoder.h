#pragma once

#include <string_view>

#include "equation/cards/CardFwd.h"

// Reads the expression text of level files, which PrintAsJSON writes:
//
//     Key  C1  -N7L  add(…;…)  bra(…;…)  mult(…;…)  div(…;…)  cpx(…)
//
// A "-" turns a token over; before a form it subtracts that term. Any text is safe to give:
// what can't be read raises an engine::Error that says why. The cards go to the current arena.
namespace equation::CardDecoder {

struct Decoded {
    Card* card = nullptr;
    bool isPositiv = true;  // false for a form with "-" in front: the sign of the term's entry in its sum
};

// What becomes of a token or a form that doesn't exist. A bare card vanishes at the next simplification.
enum class OnUnknown { Fail, BareCard };

// Forms may stand inside each other up to this depth.
inline constexpr int kMaxNesting = 64;

Decoded Decode(std::string_view text, OnUnknown onUnknown = OnUnknown::Fail);

}  // namespace equation::CardDecoder
