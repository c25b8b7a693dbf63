#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace equation {

// The tokens of the expression text: "Key" is the box, "C1" the first picture, "N7L" a printed 7.
// A token stands for a simplified name of the catalogue, whose last letter may name a style.
// The table fills itself on first use and never changes.
class EquationCardBank {
public:
    struct EquationCard {
        std::string name;          // the token
        std::string equationName;  // its simplified name
    };

    // A card that is composed of others.
    struct EquationCardComplex {
        std::string name;          // the token
        std::string equationName;  // its definition, an expression text such as "cpx(add(C1;C2))"
    };

    static const std::vector<EquationCard>& simpleCards();
    // None of the shipped levels has any.
    static std::vector<EquationCardComplex>& complexCards();

    // The simplified name of a token (letter case counts), or the definition of a composed card; none when the text is
    // no token.
    static std::optional<std::string_view> CardExist(std::string_view token);

    // Fills the table now, so that the first level does not have to.
    static void Initialize();
};

}  // namespace equation
