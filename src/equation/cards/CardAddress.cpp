/*
 * Turns a card's place in its tree into a list of indexes and back, and that list into text and
 * back. A card at the top has an empty list, written "-1". An empty list leads to null, so the top
 * card can't be found again this way.
 */
#include "equation/cards/CardAddress.h"

#include <fmt/format.h>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "equation/cards/CardLine.h"

namespace equation::CardAddress {
namespace {

constexpr std::string_view kNowhere = "-1";

Card* ChildAt(const Card* card, int index) {
    if (const auto* group = As<CardGroup>(card)) return group->Get(index);
    const auto* line = As<CardLine>(card);
    if (!line) return nullptr;
    if (index == 0 || index == 1) return index == 0 ? line->m_LeftSide : line->m_RightSide;
    engine::Log::Info(fmt::format("Value is not 0 or 1 in Address : {}", index));
    return nullptr;
}

}  // namespace

Address ComputeCardAddress(const Card* card) {
    Address address;
    // Climbs until a card has no index, so each index goes in front: 2 first, then 0 before it,
    // gives "0;2".
    for (; card->GetIndexInParent() != -1; card = card->parent) {
        address.insert(address.begin(), card->GetIndexInParent());
    }
    return address;
}

Card* GetCardFromAddress(Card* anyCard, std::span<const int> address) {
    Card* card = address.empty() ? nullptr : anyCard->GetParent(-1);
    for (const int index : address) card = ChildAt(card, index);
    return card;
}

std::string AddressToString(std::span<const int> address) {
    return address.empty() ? std::string(kNowhere) : fmt::format("{}", fmt::join(address, ";"));
}

Address StringToAddress(std::string_view text) {
    Address address;
    // Tested before the split, since "-1" stands for no indexes and must not be read as one.
    if (text == kNowhere) return address;
    for (const std::string& piece : engine::Split(text, ';')) {
        const std::optional<int> index = engine::ParseInt(piece);
        if (!index) throw engine::FormatError("\"" + piece + "\" is no index of a card");
        address.push_back(*index);
    }
    return address;
}

}  // namespace equation::CardAddress
