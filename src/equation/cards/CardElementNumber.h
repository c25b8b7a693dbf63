#pragma once

#include <cstdint>
#include <string>

#include "equation/cards/CardElementString.h"

namespace equation {

// A number card. Its value carries its sign, and the value text and the face follow it; 0 is always face up.
// From 10 on it is a blank card with two digits drawn on it.
// Beyond 99 it has neither kind nor face: only the solver makes such cards.
class CardElementNumber : public CardElementString {
public:
    static constexpr CardClass kClass = CardClass::Number;

    // Whole numbers up to this magnitude are held exactly.
    static constexpr std::int64_t kLargestExact = std::int64_t{1} << 53;

    CardElementNumber(double value, CardType style);
    CardElementNumber(CopyOf, const CardElementNumber& source);

    CardElementNumber* Clone() const override;

    double Value() const { return m_PValue; }
    // Throws when the value isn't a whole number that is held exactly.
    std::int64_t ValueAsInt() const;
    bool Is0() const { return m_PValue == 0; }

    std::string PrintAsJSON() const override;
    std::string ToString() const override;

    void SetValue(double value);
    void Turn() override { SetValue(-m_PValue); }
    // Changes this card and answers it.
    Card* Negate() override;

    void DrawCardOnly_LL(const engine::Rect& device) override;
    void ReloadTex() override;

    double m_PValue = 0;  // change it through SetValue

private:
    void DrawDigits(const engine::Rect& device) const;
};

}  // namespace equation
