#pragma once

#include <string>

namespace equation {

// A card that a level declares by name, with the expression text that it stands for.
struct ComplexCardPrototype {
    std::string m_CardName;
    std::string m_Definition;
};

}  // namespace equation
