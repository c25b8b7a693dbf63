#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "equation/cards/CardFwd.h"

// The way to a card as a list of entry indexes, outermost first: it finds the same card in a copy of the tree. For
// tools to come; nothing in the program needs it.
namespace equation::CardAddress {

using Address = std::vector<int>;

// From the outermost group down. A line is no group, so for a card on the board the side is not part of it.
Address ComputeCardAddress(const Card* card);
// From the root of the tree that `anyCard` is in; a line takes 0 for its left side and 1 for its right.
// None for an empty address, or one that goes on below a leaf. An index that a group lacks throws.
Card* GetCardFromAddress(Card* anyCard, std::span<const int> address);

// "0;2", and "-1" for an empty one. Reading anything else is a FormatError.
std::string AddressToString(std::span<const int> address);
Address StringToAddress(std::string_view text);

}  // namespace equation::CardAddress
