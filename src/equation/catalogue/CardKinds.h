#pragma once

#include <vector>

#include "equation/catalogue/CardPrototype.h"

namespace equation {

// Every kind of card, in the order in which names are matched. A new kind is added here.
std::vector<CardPrototype> ListCardKinds();

}  // namespace equation
