#pragma once

#include <array>
#include <string>
#include <vector>

#include "equation/cards/CardGroup.h"
#include "equation/catalogue/LazyTexture.h"

namespace equation {

// A product or a fraction: positive entries are factors above the bar, negative entries factors below it.
// A factor's own sign is on its card, never in its entry.
// It lays its factors out in those two rows, with dots between them and the bar.
class CardGroupMult : public CardGroup {
public:
    static constexpr CardClass kClass = CardClass::Mult;

    // Indexes of m_LRect and m_LRInter.
    static constexpr int kNumeratorRow = 0;
    static constexpr int kDenominatorRow = 1;

    CardGroupMult() : CardGroup(kClass) {}

    CardGroupMult* Clone() const override;
    CardGroupMult* CloneToCardDrag() const override;
    // A copy with the numbers first, laid out where this product is.
    CardGroupMult* ReOrderNumLeft() const;

    // --- Shape

    // The cards of one row, from left to right: Factors(kNumerator) or Factors(kDenominator).
    CardList Factors(bool row) const;
    bool ContainDeno() const override;
    bool HasGauffre() const;
    // Whether every factor is a number card.
    bool IsFullNum() const;
    // The value of a product of numbers. Negative infinity for any other, and with a 0 below the bar.
    double GetValue() const;
    // The unsigned text of the one leaf among the factors, if it is above the bar and no product of numbers.
    std::string IsNX() const;
    // The unsigned texts of all pictures and letters among the factors, joined.
    std::string IsNXN() const;
    // 1 when the card is a factor at least twice more above the bar than below, -1 for the reverse, else 0.
    int IsAnyXPuissanceN(const Card* card) const;
    using CardGroup::CountCard;
    // The factors identical to the card, those of nested products included.
    int CountCard(const Card* card) const;

    // --- Value

    // Only an identical product has the same value; CompareAbsoluteValue sees further.
    bool IsSameValue(const Card* other) const override { return IsIdentic(other); }
    // Factor against factor, in any order; 1 and -1 count for the sign alone.
    ComparedAbsoluteValue CompareAbsoluteValue(const Card* other) const override;
    bool IsCompletelyNegativ() const override;

    // Whether this product is as simplified as a term of the best solution that has the same value.
    bool VerifyGoodSolution(const Card* bestSolution) const;
    bool SameSimplifiedDegree(const CardGroupMult* best) const;
    // The factors -1, except one that is the whole numerator of a plain fraction.
    int CountCardMinusOneNotNecessary() const;

    // --- Changes

    void Turn() override;
    Card* Negate() override;
    // Every factor changes row.
    Card* Invert() override;
    void ApplyMult(const Card* factor) override;
    void ApplyDiv(const Card* divisor) override;
    // Dissolves the product in entry `index` into this one; and all nested products, at any depth.
    void RemoveMultChild(int index);
    void MultRemoveChildMult();
    bool SimplifyOneIdenticNumberInMult() override;
    void MultRemoveOne() override;
    void ComputeNumbers() override;
    void CheckBrackets() override;

    // --- Text

    std::string Print() const override;
    std::string PrintAsJSON() const override;
    std::string ToString() const override;

    // --- Layout and drawing

    engine::Vector2 ComputeLocal() override;
    void ComputeGlobal(engine::Vector2 zoom, engine::Vector2 origin) override;
    void DrawCard() override;

    // Whether no other factor of the card's row lies further out. False for a card that is no factor.
    bool IsCardTheLeftMostElt(const Card* card) const { return IsCardAtEqLineExtremity(card, End::Left); }
    bool IsCardTheRightMostElt(const Card* card) const { return IsCardAtEqLineExtremity(card, End::Right); }

    // Fills m_LRInter with the gaps where a dragged card may be put, for the factors as they lie now.
    void ComputeLRectInter();
    // The entry index at which a card dropped into this gap of a row belongs; -1 when it is no such gap.
    // It counts on the numerators coming first among the entries, as they do after every simplification.
    int FindRectInter(int row, const engine::Rect& gap) const;
    int FindRectInter(int row, engine::Vector2 gapCentre) const;

    // While it is set, rows of unequal height aren't evened out: factorising and distributing need the room.
    static inline bool m_PatchAnimFactoDev = false;
    static inline const LazyTexture m_TexGauffre{"Images/Fx/gauffre"};

    float m_ZoomChildren = 1;
    bool m_ShowDivisionBar = true;

    // On the reference screen: the factors of each row, the gaps round them, and each row as a block.
    std::array<std::vector<engine::Rect>, 2> m_LRect;
    std::array<std::vector<engine::Rect>, 2> m_LRInter;
    engine::Rect m_RNum{};
    engine::Rect m_RDen{};

private:
    enum class End { Left, Right };

    // One row after layout, in the product's own units.
    struct Row {
        float end = 0;  // the x just past its last factor
        float top = 0;
        float height = 0;
    };

    static int RowOf(const EqtGroupElt& entry) { return entry.m_Positiv ? kNumeratorRow : kDenominatorRow; }

    ComparedAbsoluteValue CompareAbsoluteValue_LL(const CardElementString* leaf) const;
    ComparedAbsoluteValue CompareAbsoluteValue_LL(const CardGroupMult* other) const;

    bool IsCardAtEqLineExtremity(const Card* card, End end) const;
    int InsertionIndex(int row, std::size_t gap) const;
    float StackRows();
    void ComputeCenteredRectNumDen();
    void CollectFactorRects();
    void DrawCardMovingBehind();
    void DrawCardShadow();
    void DrawCardInFront();
    void DrawButtons(engine::Vector2 zoom) const;

    std::array<Row, 2> m_Rows{};
};

}  // namespace equation
