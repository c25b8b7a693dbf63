#pragma once

#include <span>
#include <string_view>

namespace equation {

// The style in which a card is drawn. Level files store these numbers.
enum class CardType {
    Pokemon = 0,      // every letter and digit is a picture
    Letter = 1,       // letters and digits printed on a plain card
    Transparent = 2,  // letters and digits alone, as on paper
};

// All that tells one style from another. Whoever lists the styles goes through CardStyles.
struct CardStyle {
    CardType type;
    std::string_view name;    // also in level files, there in small letters
    std::string_view suffix;  // what it appends to a card's names
    std::string_view option;  // for --style
    std::string_view folder;  // of its pictures
    // The picture of a digit, or of a printed letter, on the card's day and night side.
    std::string_view day, night;
};

std::span<const CardStyle> CardStyles();
const CardStyle& StyleOf(CardType type);

inline std::string_view NameOf(CardType type) {
    return StyleOf(type).name;
}

inline std::string_view SuffixOf(CardType type) {
    return StyleOf(type).suffix;
}

}  // namespace equation
