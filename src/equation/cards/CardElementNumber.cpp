#include "equation/cards/CardElementNumber.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/core/Errors.h"
#include "engine/imgui/GUI.h"
#include "equation/catalogue/CardPrototypeBank.h"
#include "gui/screen/GUIUtility.h"

namespace equation {

using namespace engine;

namespace {

// The digits' pictures have a wide empty edge: so much of them fills a digit's place. They are drawn whole all the
// same, since only a whole picture is made for just the pixels it covers.
constexpr float kDigitShare = 0.7f;

// The left edges of the two digits, in card widths from the card's left edge.
struct DigitPlaces {
    float tens;
    float units;
};
constexpr DigitPlaces kOnPicture{0.08f, 0.42f};
constexpr DigitPlaces kOnLetter{0.1f, 0.4f};

// The centres of the glyphs of "(-12)", in card widths from the card's centre.
constexpr float kBracketCentre = 0.42f;
constexpr DigitPlaces kBetweenBrackets{-0.12f, 0.2f};

// The glyphs are white, and take the colour of the letters on day and night cards.
constexpr Color kInk = Color::FromHex(0x272a52);
constexpr Color kGlow = Color::FromHex(0xffe7a0);

const LazyTexture kOpeningBracket{"Images/Chars/("};
const LazyTexture kClosingBracket{"Images/Chars/)"};

bool IsExactWhole(double value) {
    return std::abs(value) <= static_cast<double>(CardElementNumber::kLargestExact) && value == std::trunc(value);
}

std::string TextOf(double value) {
    return IsExactWhole(value) ? std::to_string(static_cast<std::int64_t>(value)) : fmt::format("{}", value);
}

}  // namespace

CardElementNumber::CardElementNumber(double value, CardType style) : CardElementString(kClass, style) {
    SetValue(value);
}

CardElementNumber::CardElementNumber(CopyOf tag, const CardElementNumber& source)
    : CardElementString(tag, source), m_PValue(source.m_PValue) {}

CardElementNumber* CardElementNumber::Clone() const {
    return MakeCard<CardElementNumber>(CopyOf{}, *this);
}

std::int64_t CardElementNumber::ValueAsInt() const {
    if (!IsExactWhole(m_PValue)) throw FormatError(fmt::format("{} is not a whole number", m_StrValue));
    return static_cast<std::int64_t>(m_PValue);
}

std::string CardElementNumber::PrintAsJSON() const {
    if (prototype) return CardElementString::PrintAsJSON();
    return fmt::format("{}N{}{}", m_IsRecto ? "" : "-", TextOf(std::abs(m_PValue)), SuffixOf(m_CardType));
}

std::string CardElementNumber::ToString() const {
    return fmt::format("{}, Value: {}", CardElementString::ToString(), TextOf(m_PValue));
}

void CardElementNumber::SetValue(double value) {
    m_PValue = value == 0 ? 0 : value;  // never -0
    const std::string text = TextOf(m_PValue);
    TakeValue(text, CardPrototypeBank::TryFindCardPto(text, m_CardType));
}

Card* CardElementNumber::Negate() {
    Turn();
    return this;
}

void CardElementNumber::ReloadTex() {
    prototype = CardPrototypeBank::TryFindCardPto(m_StrValue, m_CardType);
}

void CardElementNumber::DrawCardOnly_LL(const Rect& device) {
    CardElementString::DrawCardOnly_LL(device);
    if (prototype && std::abs(m_PValue) >= 10) DrawDigits(device);
}

void CardElementNumber::DrawDigits(const Rect& device) const {
    const Rect card = gui::GUIUtility::AdaptToScreenRect(m_WG2);
    const Vector2 glyphSize = device.Size() / 2;
    const auto glyphAt = [&](float left) { return Rect::At({left, device.y + card.height / 4}, glyphSize); };
    const auto fromLeft = [&](float share) { return glyphAt(device.x + share * card.width); };
    const auto centred = [&](float share) { return glyphAt(card.Center().x + share * card.width - glyphSize.x / 2); };

    const GUIScope tint{GUI::Color() * (m_IsRecto ? kInk : kGlow)};
    // The glyph of the tens carries the minus.
    const int value = static_cast<int>(m_PValue);
    const auto drawDigit = [&](const Rect& place, int digit) {
        GUI::DrawTexture(Rect::Around(place.Center(), place.Size() / kDigitShare), prototype->GetNumericTexture(digit));
    };
    const auto drawDigits = [&](const Rect& tens, const Rect& units) {
        drawDigit(tens, value / 10);
        drawDigit(units, std::abs(value % 10));
    };

    if (value < 0 && m_CardType != CardType::Pokemon) {
        GUI::DrawTexture(centred(-kBracketCentre), kOpeningBracket);
        drawDigits(centred(kBetweenBrackets.tens), centred(kBetweenBrackets.units));
        GUI::DrawTexture(centred(kBracketCentre), kClosingBracket);
    } else {
        const DigitPlaces places = m_CardType == CardType::Pokemon ? kOnPicture : kOnLetter;
        drawDigits(fromLeft(places.tens), fromLeft(places.units));
    }
}

}  // namespace equation
