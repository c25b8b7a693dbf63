/*
 * Names the sounds for a right and a wrong line, and compares two lines through
 * VerificationManager.
 */
#pragma once

#include "equation/cards/CardLine.h"
#include "equation/checker/VerificationManager.h"

namespace board {

inline constexpr const char* kRightLineSound = "Sons/SndEff_A_3rd_star_sound";
inline constexpr const char* kWrongLineSound = "Sons/SndEff_A_WrongSolution_tuer1";

inline bool KeepsSolution(const equation::CardLine& before, const equation::CardLine& after) {
    // Only SameSign passes; whatever else ProcessVerif answers counts as a lost solution.
    return equation::VerificationManager{}.ProcessVerif(&before, &after) ==
           equation::Card::ComparedAbsoluteValue::SameSign;
}

}  // namespace board
