#pragma once

#include <array>
#include <string>
#include <vector>

#include "equation/cards/CardGroupAdd.h"

namespace equation {

// One equation, and the root of its tree: two sides and the equal sign between them.
// In play both sides are sums; whatever needs them to be throws when they aren't.
// The line doesn't place its terms: it lays each out where its local rectangle says.
class CardLine : public Card {
public:
    static constexpr CardClass kClass = CardClass::Line;

    // With a bare card on each side, until somebody puts sums there.
    CardLine();
    // Becomes the parent of both.
    CardLine(Card* leftSide, Card* rightSide);

    CardLine* Clone() const override;

    // None for a side that is no sum.
    CardGroupAdd* LeftSideGroupAdd() const { return As<CardGroupAdd>(m_LeftSide); }
    CardGroupAdd* RightSideGroupAdd() const { return As<CardGroupAdd>(m_RightSide); }
    // Left, then right.
    std::array<CardGroupAdd*, 2> Sides() const;

    bool IsIdentic(const Card* other) const override;
    bool IsIdentic_Undo(const Card* other) const override;

    // --- Searches, the left side first. None of them lists the sides themselves.

    // Every leaf.
    CardList GetEqCard() const;
    // Every group, each before those inside it.
    std::vector<CardGroup*> GtAllGpInEqt() const;
    bool ContainCardRecurs(const Card* card) const;
    using Card::CountCard;
    int CountCard(CardClass exactClass) const;
    void CollectCard(CardList& found, const CardElementString* pattern, LookInCpx look) override;

    // Whether every box stands below a bar; true without any. Boxes inside created cards don't count.
    bool AllXAreDeno() const;
    // What the first product says that holds the card to a power: 1 above the bar, -1 below. 0 when none does.
    int IsQuadratic(const Card* card) const;

    // These look at the terms of a side only, not into its brackets.
    bool HasGroupOnLeftSideOneUnder() const { return CountNbOverUnderInGroupOnLeftSide(kDenominator) > 0; }
    int CountNbOverUnderInGroupOnLeftSide(bool row) const;
    std::vector<CardElementNumber*> FindZeroesOnLeftSide() const;
    int CountGroupMultWithGauffreOnRightSide() const;
    // At any depth.
    int CountGroupMultOnRightSide() const;

    // --- Changes

    // Multiplies or divides both sides by copies of a card, which may be one of the line's own.
    void ApplyMult(const Card* factor);
    void ApplyDiv(const Card* divisor);
    void ComputeParenthood(Card* newParent) override;
    void CheckBrackets() override { m_ShowBracket = false; }
    void BlockCardInput(bool blocked) override;
    void SetPhantom(bool isPhantom) override;

    // --- Text

    std::string Print() const override;
    std::string PrintAsJSON() const override;
    std::string ToString() const override;

    // --- Layout and drawing

    engine::Vector2 ComputeLocal() override;
    // Lays out every term and the equal sign, scaled by `zoom` and moved to `origin`.
    void ComputeEqtPosZoom(engine::Vector2 zoom, engine::Vector2 origin);
    engine::Rect GetEqualRect(engine::Vector2 zoom, engine::Vector2 origin) const;
    // From the leftmost term to the right edge of the rightmost one, as high as the tallest.
    engine::Rect GetVisibleSizePos() const;
    bool IsMoving() const override;
    void DrawLine();
    static void DrawSide(const CardGroupAdd* side);

    Card* m_LeftSide;
    Card* m_RightSide;
    bool m_IsInLine = true;  // false: terms lie freely on two half boards, without signs between them
    engine::Rect m_REqualSign{};
};

}  // namespace equation
