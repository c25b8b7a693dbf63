#include "equation/catalogue/CardType.h"

namespace equation {

std::string_view NameOf(CardType style) {
    switch (style) {
    case CardType::Letter: return "Letter";
    case CardType::Transparent: return "Transparent";
    default: return "Pokemon";
    }
}

std::string_view SuffixOf(CardType style) {
    switch (style) {
    case CardType::Letter: return "L";
    case CardType::Transparent: return "T";
    default: return "";
    }
}

}  // namespace equation
