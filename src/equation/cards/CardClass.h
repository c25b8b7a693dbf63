#pragma once

#include <cstdint>
#include <string_view>

namespace equation {

// The class of a card. Every card class names its own as `kClass` and hands it to its base's constructor.
// The members of a family follow their head without a gap; IsInFamily relies on it.
enum class CardClass : std::uint8_t {
    Card,
    Capsule,
    Line,

    String,
    Number,
    Bubble,
    CreateCard,
    Hole,
    Complex,

    Group,
    Add,
    Mult,
    Deck,
};

// Whether `member` is `head` or derives from it.
constexpr bool IsInFamily(CardClass member, CardClass head) {
    switch (head) {
    case CardClass::Card: return true;
    case CardClass::String: return member >= CardClass::String && member <= CardClass::Complex;
    case CardClass::Group: return member >= CardClass::Group;
    default: return member == head;
    }
}

// The name of the C++ class, for logs.
std::string_view NameOf(CardClass cardClass);

}  // namespace equation
