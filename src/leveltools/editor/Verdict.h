#pragma once

#include <array>

#include "equation/cards/Card.h"

namespace leveltools {

// How the editors' logs call the outcome of a comparison.
constexpr const char* NameOf(equation::Card::ComparedAbsoluteValue verdict) {
    constexpr std::array kNames{"SameSign", "OppositeSign", "DifferentValue"};
    return kNames.at(static_cast<std::size_t>(verdict));
}

}  // namespace leveltools
