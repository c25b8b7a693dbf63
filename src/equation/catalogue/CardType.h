#pragma once

#include <string_view>

namespace equation {

// The style in which a card is drawn. Level files store these numbers.
enum class CardType {
    Pokemon = 0,      // every letter and digit is a picture
    Letter = 1,       // letters and digits printed on a plain card
    Transparent = 2,  // letters and digits alone, as on paper
};

// "Pokemon", "Letter" or "Transparent".
std::string_view NameOf(CardType style);

// What a style appends to a card's names: nothing, "L" or "T".
std::string_view SuffixOf(CardType style);

}  // namespace equation
