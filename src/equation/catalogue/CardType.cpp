/*
 * Keeps the properties of the card styles in one constant table, which is read as a whole or by
 * type.
 */
#include "equation/catalogue/CardType.h"

#include <array>

namespace equation {
namespace {

// In the order of the enumeration.
constexpr std::array<CardStyle, 3> kStyles{{
    {CardType::Pokemon, "Pokemon", "", "pictures", "Images/Cartes/", "{}", "-{}"},
    {CardType::Letter, "Letter", "L", "letters", "Images/Cartes/", "N_{}", "Neg_{}"},
    {CardType::Transparent, "Transparent", "T", "plain", "Images/CartesT/", "{}Pos_t", "{}Neg_t"},
}};

}  // namespace

std::span<const CardStyle> CardStyles() {
    return kStyles;
}

const CardStyle& StyleOf(CardType type) {
    // The enumeration value is the row, so Letter, 1, reads the second. A number outside 0 to 2
    // throws std::out_of_range.
    return kStyles.at(static_cast<std::size_t>(type));
}

}  // namespace equation
