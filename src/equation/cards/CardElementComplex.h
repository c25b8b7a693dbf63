#pragma once

#include <string>

#include "equation/cards/CardElementString.h"

namespace equation {

// A created card: one leaf that stands for a whole expression, and shows it in small on a background of its own.
// It keeps a private copy of that expression and compares with other cards through it.
// Its value text is always "z"; its sign is its face alone.
class CardElementComplex : public CardElementString {
public:
    // Whether a card takes the next of the background pictures or the one handed out last.
    enum class Background { Last, Next };

    static constexpr CardClass kClass = CardClass::Complex;

    // The room for its sign at the left of a turned card.
    static constexpr float m_BorderSign = 15;

    // Stands for a copy of `value`; for its one term, if it is a sum that adds just one.
    CardElementComplex(const Card* value, CardType style, Background background);

    CardElementComplex* Clone() const override;

    bool IsIdentic(const Card* other) const override { return IsSameValue(other); }
    bool IsIdentic_Undo(const Card* other) const override;
    bool IsSameValue(const Card* other) const override;
    bool IsOppositeValue(const Card* other) const override;
    ComparedAbsoluteValue CompareAbsoluteValue(const Card* other) const override;
    void CollectCard(CardList& found, const CardElementString* pattern, LookInCpx look) override;

    std::string Print() const override;
    std::string PrintAsJSON() const override;

    void Turn() override { m_IsRecto = !m_IsRecto; }
    // Puts a copy of what the card stands for, sign and all, in its place in its group.
    void Explose();
    void SimplifyOnlyAddCardValue();
    void FreezeAllBubblesAnim(bool freeze);

    engine::Vector2 ComputeLocal() override;
    void ComputeGlobal(engine::Vector2 zoom, engine::Vector2 origin) override;
    void DrawCardOnly_LL(const engine::Rect& device) override;

    Card* m_CardValue;  // the root of a tree of its own
    int m_TexBgId;      // which background, 0 to 3

private:
    bool StandsFor(const Card* other, bool withSameSign) const;
};

}  // namespace equation
